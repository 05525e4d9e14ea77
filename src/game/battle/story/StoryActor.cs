using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Where somebody stands on the stage of a story.</summary>
public enum StoryPlace { Left, Centre, Right }

/// <summary>
/// One of the two people on the stage of a story. The object's name is the person's code: who stays from line to line keeps the object.
/// </summary>
public sealed class StoryActor : Script
{
    private const float manFadeTime = 0.15f;
    private const int manLightLayer = 7;
    private const int manGrayLayer = 6;
    private const float FirstAlpha = 0.1f;
    private const float WalkTime = 0.3f;

    private static readonly Color grey = new(0.5f, 0.5f, 0.5f);

    private ColorTween fade = null!;

    public Skeleton figure { get; private set; } = null!;

    public StoryPlace place { get; private set; } = StoryPlace.Centre;

    public bool Is(string? code) => Node.Name == code;

    /// <param name="delay">Seconds until somebody new appears: the place comes first.</param>
    public void Show(string code, string face, StoryPlace place, bool isLit, float delay = 0)
    {
        var color = isLit ? Color.White : grey;
        fade.onFinished.Clear();
        figure.SortingOrder = isLit ? manLightLayer : manGrayLayer;
        if (Is(code) && figure.Data is not null)
        {
            Put(place, Node.Active ? WalkTime : 0);
            // The same face goes on breathing.
            if (figure.Skin != face) figure.Skin = face;
            if (!Node.Active) Appear(color, delay);
            else Fade(color);
        }
        else if (Node.Active && figure.Data is not null)
        {
            Fade(figure.Color with { A = 0 });
            fade.onFinished.AddOnce(() => Enter(code, face, place, color));
        }
        else
        {
            Enter(code, face, place, color, delay);
        }
    }

    public void Leave()
    {
        if (!Node.Active || figure.Data is null) return;

        fade.onFinished.Clear();
        Fade(figure.Color with { A = 0 });
        fade.onFinished.AddOnce(() => Node.Active = false);
    }

    /// <summary>Gone at once.</summary>
    public void Hide()
    {
        fade.On = false;
        fade.onFinished.Clear();
        Node.Active = false;
    }

    protected override void Created()
    {
        figure = Node.GetOrAdd<Skeleton>();
        fade = Node.GetOrAdd<ColorTween>();
        Node.Active = false;
    }

    private void Enter(string code, string face, StoryPlace place, Color color, float delay = 0)
    {
        figure.Data = GM.asset.Orvane_loadRigAnimation(code);
        figure.InitialSkin = face;
        figure.Initialise(overwrite: true);
        Node.Name = code;
        Put(place);
        Appear(color, delay);
    }

    private void Appear(Color color, float delay)
    {
        figure.Color = color with { A = delay > 0 ? 0 : FirstAlpha };
        Node.Active = true;
        Fade(color, delay);
    }

    private void Fade(Color color, float delay = 0)
    {
        fade.delay = delay;
        ColorTween.Begin(fade, manFadeTime, color);
    }

    /// <summary>Everybody looks to the middle. Who changes sides turns like a figure cut from paper.</summary>
    private void Put(StoryPlace place, float seconds = 0)
    {
        this.place = place;
        var side = (int)place - (int)StoryPlace.Centre;
        PositionTween.Begin(Node, seconds, Is(KnightProxy.Companion) ? new Vector3(side * 200, -180, 0) : new Vector3(side * 216, -350, 0));
        RotationTween.Begin(Node, seconds, new Vector3(0, place == StoryPlace.Left ? 180 : 0, 0));
    }
}
