using Orvane.Engine;

namespace Orvane;

/// <summary>What an awakened person carries with him: a ring of light, then rays, then sparks.</summary>
public sealed class AwakeningLight : Script
{
    /// <summary>One for each awakening. Earlier ones stay.</summary>
    public Node[] Lights { get; set; } = [];

    public void Show(int awakening)
    {
        for (var i = 0; i < Lights.Length; i++) Lights[i].Active = awakening > i;
    }
}
