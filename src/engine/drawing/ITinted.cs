namespace Orvane.Engine;

/// <summary>Something drawn outside the panels that has one colour over all of its picture: a figure, a free picture, particles.</summary>
public interface ITinted
{
    Color Color { get; set; }
}
