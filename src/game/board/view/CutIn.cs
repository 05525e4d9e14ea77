/*
 * Shows a knight with a line of dialogue over the battle and plays its voice. FindParts must run
 * before Play, which fills the parts, restarts the slide and queues the fades on the battle's
 * film. Stop hides it all, either at CutInTime or earlier when the page is cleared.
 */
using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>After a very long link its knight slides in and has his say.</summary>
public sealed class CutIn : Script
{
    private const string Frame = "effect/prefab/pk/cut_in2";
    private static readonly Vector3 framePlace = new(-1236, -840, 0);

    private Skeleton knight = null!;
    private Label words = null!;
    private Label knightName = null!;
    private Panel info = null!;
    /// <summary>
    /// Loaded at the first Play and kept; if loading fails, the next Play tries again.
    /// </summary>
    private Node? frame;

    internal void FindParts()
    {
        knight = Node.Child<Skeleton>("knight")!;
        info = Node.Child<Panel>("info")!;
        words = Node.Child<Label>("info/wordTxt")!;
        knightName = Node.Child<Label>("info/nameTxt")!;
    }

    internal void Play(Fighter speaker, BattleClock film)
    {
        var line = GM.facade.RetrieveProxy<DialogueProxy>(DialogueProxy.NAME)?.GetAllCutIn(speaker.KnightCode).FirstOrDefault();
        var row = PkProxy.Tables.Knights.GetValueOrDefault(speaker.KnightCode);
        // A knight without a line gets no cut-in at all, while a missing row only costs the name
        // and falls back to band colour 1.
        if (line is null) return;

        if (frame is null && GM.asset.loadEffPrefab(Frame) is { } template)
        {
            frame = template.Copy();
            frame.SetParent(Node, keepWorld: false);
            frame.Position = framePlace;
        }

        if (frame?.Child("qiu/dikuang")?.Get<Particles>() is { } band) band.TintColor = BoardPlaces.BandTint(row?.Diagrams_type ?? 1);
        knight.Data = GM.asset.Orvane_loadRigAnimation(speaker.SkinCode);
        knight.InitialSkin = Config.SkinName_Face0;
        knight.Initialise(overwrite: true);
        knight.Color = Color.White;
        words.Text = line.Content ?? "";
        knightName.Text = row?.Knight_name ?? "";
        // The last Play has faded info and knight out, so both are made visible again; the words
        // start hidden and fade in after 0.25 seconds.
        info.Alpha = 1;
        words.Alpha = 0;
        // Switched off and on so that what starts on enabling starts anew, even if an earlier
        // cut-in is still seen.
        Node.Active = false;
        Node.Active = true;
        if (knight.Node.Get<PositionTween>() is { } way)
        {
            way.ResetToOrigin();
            way.PlayForward();
        }

        Speak(line.Sound);
        film.After(0.25, () => AlphaTween.Begin(words.Node, 0.2f, 1));
        film.After(1.9, () =>
        {
            AlphaTween.Begin(info.Node, 0.4f, 0);
            AlphaTween.Begin(knight.Node, 0.4f, 0, knight);
        });
        film.After(EquItem.CutInTime, Stop);
    }

    internal void Stop() => Node.Active = false;

    // The music steps back until he has spoken, even if he is gone before.
    private static void Speak(string? voice)
    {
        // Leaves before the music is lowered, since without a sound there would be no end to call
        // BeSilent.
        if (string.IsNullOrEmpty(voice) || GM.asset.loasSound("sound/" + voice) is null) return;

        Speech.MakeRoom();
        GM.sound.PlayEffect(voice, volume: Config.PersistData_effectVolume.Get(), end: Speech.BeSilent);
    }
}
