using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>What Mumu thinks of what it says.</summary>
public enum Mumu
{
    Explains,
    CheersOn,

    /// <summary>And winks.</summary>
    IsProud = 6,
    IsAmazed = 4,
    IsStartled = 5,
    MeansIt = 3,
    SmellsCake = 7,
    IsTouched = 8,
}

/// <summary>Mumu, behind a page with what it has to say.</summary>
public sealed class TutorDialogue : Script
{
    private const string Sound = "YX012";

    private static readonly Vector3 defalutPosition = new(-155, -455, 0);

    public Label lable { get; set; } = null!;

    public Skeleton mumu { get; set; } = null!;

    public void SetTxt(string txt) => lable.Text = $"[826893FF]{txt}[-]";

    internal void Say(string text, Mumu face, Vector3 offset)
    {
        // Each sentence comes up anew.
        Node.Active = false;
        Node.Position = defalutPosition + offset;
        SetTxt(text);
        mumu.Skin = $"Face{(int)face}";
        Node.Active = true;
        GM.sound.Play(Sound);
    }
}
