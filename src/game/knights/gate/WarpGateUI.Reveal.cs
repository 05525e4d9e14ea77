using System.Collections;
using Orvane.Engine;

namespace Orvane;

/// <summary>
/// The film of a draw: the camera goes into the gate, and somebody or something comes out of it. Whatever is missing on the way
/// is left out, and every film ends with a page that can be used.
/// </summary>
public sealed partial class WarpGateUI
{
    private const string TutorName = "WarpGatePage";
    private const string GoesHome = "gate-back";
    private const float MarkDelay = 0.25f;
    private const float AgainDelay = 0.75f;
    private const float WishesFade = 0.2f;

    /// <summary>Whoever taps on through his way out sees at least who has come.</summary>
    private const float SeenFor = 0.8f;

    /// <summary>He has turned from light to a face by then, and speaks.</summary>
    private const float SpeaksAfter = 0.55f;

    /// <summary>Whoever skips his way out sees him as soon as the flash has gone.</summary>
    private const float FlashLength = 0.25f;

    [Child("gate")] private Animator gate = null!;
    [Child("gate/heart")] private WarpGateSceneEffectManager sceneEffectManager = null!;
    [Child("reveal/effects")] private WarpGateGainEffectManager gainEffectManager = null!;
    [Child("reveal/entrance")] private Node entrance = null!;
    [Child("reveal/holder/portrait")] private WarpGatePortrait portrait = null!;
    [Child("reveal/gain")] private GainUIManager gainUIManager = null!;
    [Child("reveal/gain/items")] private WarpGateItemsManager warpGateItemsManager = null!;
    [Child("interact")] private PositionTween interactUITween = null!;
    [Child("interact/top")] private PositionTween purseTween = null!;

    private bool wasBackPressed;
    private bool isSkipped;
    private double quietUntil;

    public enum GainContentType { Item, knight, MeetAgain }

    /// <summary>Seconds.</summary>
    public float zoomInDuration { get; set; } = 1.6f;

    /// <inheritdoc cref="zoomInDuration"/>
    public float zoomOutDuration { get; set; } = 1;

    public float zoomInOrthographicSize { get; set; } = 0.55f;

    public int zoomInY { get; set; } = 108;

    private static MainUI? Main => GM.facade.RetrieveMediator(MainMediator.NAME)?.ViewComponent as MainUI;

    /// <summary>A new tap anywhere, or the back key. The second half of a double tap is none, nor is a slow second one on her wish.</summary>
    private bool IsTapped
    {
        get
        {
            var isTapped = wasBackPressed || (Input.WentDown && Clock.ExactTime >= quietUntil && !Input.MayBeSecondTap(Input.Position));
            wasBackPressed = false;
            if (isTapped) quietUntil = Clock.ExactTime + Sheets.DoublePress;
            return isTapped;
        }
    }

    /// <summary>Shows what the gate has given. The player has it already.</summary>
    public void StartShowGain(SkRP skrp)
    {
        // A draw that was made elsewhere is not shown here.
        if (!interactive_self) return;

        Enable = false;
        wasBackPressed = false;
        quietUntil = Clock.ExactTime + Sheets.DoublePress;
        GM.clickSound = false;
        TutorManager.SendNotification_TutorGo(TutorName + Config.TutorExtraMsg.StartGain);
        StartRoutine(Show(Gain.Of(skrp)));
    }

    private IEnumerator Show(Gain gain)
    {
        try
        {
            gain.MakeReady();
            if (gain.Kind != GainContentType.Item) gainEffectManager.MakeReady(gain.Ground);
            gainEffectManager.MakeReady(gain.MarkEffects);
            GM.sound.Play(gain.Sound);
            isSkipped = false;
            var zoom = ZoomIn();
            yield return Skippable(() => !zoom.IsPlaying);
            if (isSkipped)
            {
                KillAllTweenAndSkipRoomIn();
                gainEffectManager.ClearAllGainEffect();
                GM.sound.StopEffect(gain.Sound);
            }

            if (gain.Kind != GainContentType.Item) yield return ShowKnight(gain);
            if (gain.Kind == GainContentType.MeetAgain) yield return ShowMeetAgain();
            if (gain.Kind != GainContentType.knight) yield return ShowItem(gain);
            if (isSkipped) yield return Yielders.GetWaitForSeconds(SeenFor);
            gainUIManager.ShowHint(true);
            // A back key pressed on the way was meant for nothing that is here now.
            wasBackPressed = false;
            do yield return null;
            while (!IsTapped);
        }
        finally
        {
            TakeDown(gain);
            EndShowGain();
        }
    }

    /// <summary>Waits for something, but not longer than until the player taps: then that and all that belongs to it is there at once.</summary>
    private IEnumerator Skippable(Func<bool> isOver)
    {
        while (!isSkipped && !isOver())
        {
            yield return null;
            isSkipped |= IsTapped;
        }
    }

    // ---- the camera

    private Tween ZoomIn()
    {
        interactUITween.delay = purseTween.delay = 0;
        interactUITween.PlayForward();
        purseTween.PlayForward();
        gate.Fire("Gather");
        gainEffectManager.ShowDisposable(WarpGateGainEffectManager.DisposableType.PolarLight);
        gainEffectManager.ShowDisposable(WarpGateGainEffectManager.DisposableType.Twist);
        return MoveCamera(zoomInOrthographicSize, zoomInY, zoomInDuration);
    }

    private Tween ZoomOut()
    {
        // Seen from near by they would be too large.
        interactUITween.delay = purseTween.delay = zoomOutDuration * 0.75f;
        interactUITween.PlayReverse();
        purseTween.PlayReverse();
        gate.Fire("Back");
        return MoveCamera(iPhoneX.isiPhoneX() ? iPhoneX.TallSize : 1, 0, zoomOutDuration);
    }

    private void KillAllTweenAndSkipRoomIn()
    {
        Tween.Kill(this);
        if (Camera.Main is { } camera) (camera.Size, camera.Node.Y) = (zoomInOrthographicSize, zoomInY);
    }

    private Tween MoveCamera(float size, float height, float seconds)
    {
        Tween.Kill(this);
        var camera = Camera.Main!;
        Tween.Value(() => camera.Size, value => camera.Size = value, size, seconds).With(Ease.InOutSine).Id(this).Play();
        return Tween.Y(camera.Node, height, seconds).With(Ease.InOutSine).Id(this).Play();
    }

    // ---- somebody

    private IEnumerator ShowKnight(Gain gain)
    {
        gainEffectManager.ShowDisposable(WarpGateGainEffectManager.DisposableType.GainBloom);
        gainEffectManager.ShowDurative(gain.Ground);
        ShowEntrance(gain.Entrance);
        Main?.BGFadeOut();
        if (gain.Line is { } line) StartRoutine(Speak(line));
        if (portrait.SetPortrait(gain.SkinCode, Config.SkinName_Face0)) yield return portrait.Appear(isSkipped);

        gainUIManager.SetName(gain.Knight?.Knight_name);
        gainUIManager.SetSkinName(gain.Skin?.Skin_name);
        gainUIManager.SetProperty(gain.Knight?.Diagrams_type ?? 0);
        var banner = gainUIManager.ShowGainUI(isSkipped);
        while (banner.On) yield return null;

        gainUIManager.ShowQuality(gain.Quality, MarkDelay);
        foreach (var effect in gain.MarkEffects) gainEffectManager.ShowDisposable(effect, MarkDelay);
        if (gain.Kind == GainContentType.knight && !isSkipped) yield return Yielders.GetWaitForSeconds(gain.Quality == GainUIManager.QualityType.N ? 0.6f : 1.6f);
    }

    private void ShowEntrance(string path)
    {
        if (!AssetManager.Has<Node>(path) || GM.asset.loadEffPrefab(path) is not { } template) return;

        var effect = template.Copy();
        effect.SetParent(entrance, keepWorld: false);
        effect.Active = true;
    }

    /// <summary>His voice comes with him, his words when he has a face.</summary>
    private IEnumerator Speak(RuleConf_daily_dialogue line)
    {
        var (text, face, _) = DialogueMarks.Take(line.Content ?? "");
        if (!string.IsNullOrEmpty(line.Sound)) GM.sound.PlayEffect(line.Sound, volume: Config.PersistData_dialogueVolume.Get());
        yield return Yielders.GetWaitForSeconds(isSkipped ? FlashLength : SpeaksAfter);

        portrait.SetFace(face ?? line.Face);
        gainUIManager.Say(text);
    }

    private IEnumerator ShowMeetAgain()
    {
        // What was pressed while he grew was not meant for this.
        isSkipped = wasBackPressed = false;
        var begins = Clock.ExactTime + AgainDelay;
        yield return Skippable(() => Clock.ExactTime >= begins);

        gainUIManager.EndLine();
        var strip = gainUIManager.ShowMeetAgain(isSkipped);
        yield return Skippable(() => !strip.On);
        if (isSkipped) strip.SetToFinal();

        var way = gainUIManager.TransMeetAgain(isSkipped);
        yield return Skippable(() => !way.On);
        if (isSkipped) way.SetToFinal();
    }

    // ---- something

    private IEnumerator ShowItem(Gain gain)
    {
        var isThere = false;
        gainEffectManager.ShowDurative(WarpGateGainEffectManager.DurativeType.GainItem);
        warpGateItemsManager.SetItems(gain.ItemCodes, gain.ItemCounts);
        if (!isSkipped)
        {
            warpGateItemsManager.Show(skip: false, () => isThere = true);
            yield return Skippable(() => isThere);
        }

        if (isThere) yield break;

        GM.sound.StopEffect(gain.Kind == GainContentType.MeetAgain ? GainUIManager.MeetAgainSrc : gain.Sound);
        warpGateItemsManager.Show(skip: true);
    }

    // ---- the end

    private void TakeDown(Gain gain)
    {
        gainUIManager.ShowHint(false);
        if (gain.Kind != GainContentType.Item)
        {
            gainEffectManager.HideDurative(gain.Ground);
            foreach (var effect in entrance.AllBelow<Effect>()) effect.Hide();
            portrait.Disappear();
            gainUIManager.HideGainUI();
            gainUIManager.HideQuality(gain.Quality);
            gainUIManager.HideMeetAgain();
            gainUIManager.EndLine();
            GM.sound.Play(GoesHome);
        }

        if (gain.Kind != GainContentType.knight)
        {
            gainEffectManager.HideDurative(WarpGateGainEffectManager.DurativeType.GainItem);
            warpGateItemsManager.Hide();
        }
    }

    private void EndShowGain()
    {
        // A scene that goes takes its cameras along first.
        if (Camera.Main is null)
        {
            GM.clickSound = true;
            return;
        }

        Main?.BGFadeIn();
        Show(wishes: 0);
        ZoomOut().Then(() =>
        {
            GM.clickSound = true;
            TutorManager.SendNotification_TutorGo(TutorName + Config.TutorExtraMsg.EndGain);
            gainEffectManager.ClearAllGainEffect();
            foreach (var effect in entrance.AllBelow<Effect>(hidden: true)) effect.Node.Destroy();
            Enable = interactive_self;
            if (Enable) StartRoutine(ReturnWishes());
        });
    }

    /// <summary>The button that leads here lies where the wishes do: whoever taps on there means none of them.</summary>
    private IEnumerator GuardWishes()
    {
        while (Input.TapsOn)
        {
            yield return null;
            if (!Input.WentDown) continue;
            if (!Input.MayBeSecondTap(Input.Position)) yield break;
            if (!Array.Exists(Wishes, static wish => wish.Node == Input.Over(Input.Position))) continue;

            yield return ReturnWishes();
            yield break;
        }
    }

    /// <summary>Whoever still taps where they lie would wish again and again. She sees them when she can mean them, and then they count at once.</summary>
    private IEnumerator ReturnWishes()
    {
        for (var seen = 0f; seen < 1;)
        {
            yield return null;
            var isTappedOn = Input.TapsOn && Array.Exists(Wishes, static wish => wish.Get<Widget>()!.Covers(Input.Position));
            seen = isTappedOn ? 0 : Math.Min(seen + (Clock.Delta / WishesFade), 1);
            Show(wishes: seen);
        }

        Display();
    }

    /// <param name="wishes">How much of them is seen. They can be tapped when they are all there.</param>
    private void Show(float wishes)
    {
        foreach (var wish in Wishes) (wish.Get<Widget>()!.Alpha, wish.Get<Collider>()!.On) = (wishes, wishes == 1);
        freeGlow.Active &= wishes == 1;
    }

    /// <summary>On wider and narrower screens all stands at the same distance from the edges.</summary>
    private void FitReveal()
    {
        var more = (Screen.UnitWidth - Config.Readonly.PresetWidth) / 2;
        gainUIManager.Fit(more);
        gainEffectManager.Fit(more);
    }
}
