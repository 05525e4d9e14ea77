/*
 * Brings the story on the stage one line at a time and clears it away again. FindStage collects
 * the parts and has to run before the rest. After that showCurInfo takes the line at storyIndex
 * and sets background, music, effect, people and words in that order; Happen can end the line
 * before its people and words appear. Two flags shared with the tap handling hold taps back:
 * startShowWord is false during a movie, inCGTime is true during a held picture. EmptyStage
 * readies the stage for a story, while ClearStage also removes the backgrounds and sounds.
 */
using Orvane;
using Orvane.Engine;
using Timer = Orvane.Timer;

namespace myspace;

/// <summary>How one line of a story comes on the stage: place, music, people, and what happens.</summary>
public sealed partial class StoryView
{
    private const string PictureFolder = "storymap";
    private const string FirstChapter = "失忆的少女";
    private const float BackgroundTime = 0.5f;
    private const float FlashTime = 0.5f;
    private const float PictureTime = 2;

    // Above the map and all that lies on it.
    private const int FrontCurtain = 10;
    private const int BackCurtain = GM.storyLayer - 1;

    private readonly StorySounds sounds = new();
    private StoryProxy proxy = null!;
    /// <summary>
    /// bgTex is the picture shown or coming in, tempbgTex the one going out. They trade places at
    /// each change, while the nodes bg and tempbg stay as they are.
    /// </summary>
    private BGTexShow bgTex = null!;
    private BGTexShow tempbgTex = null!;
    private StoryActor leftAm = null!;
    private StoryActor rightAm = null!;
    private ContentShow contentShow = null!;
    private PlayMovie playerMovie = null!;
    private CGShow cgShow = null!;

    [Child("BlackTexture")] private Node BlackTexGO = null!;
    [Child("bg")] private Node bg = null!;
    [Child("tempbg")] private Node tempbg = null!;
    [Child("leftTex")] private Node leftTex = null!;
    [Child("rightTex")] private Node rightTex = null!;
    [Child("leftAm")] private Node leftSlot = null!;
    [Child("rightAm")] private Node rightSlot = null!;
    [Child("movie")] private Node movie = null!;
    [Child("storyCon")] private Node storyCon = null!;
    [Child("storyCon/wordbg")] private Node wordbg = null!;
    [Child("storyCon/black")] private Sprite black = null!;
    [Child("storyCon/goBtn")] private Button goBtn = null!;

    /// <summary>Puts the next line on the stage.</summary>
    /// <param name="isFirst">The stage opens with it.</param>
    public void showCurInfo(bool isFirst)
    {
        // The index moves on before the line is shown, so the end of a movie, which calls
        // storyClickHandler, finds the next line. The caller makes sure that a line is left.
        var line = curStory![storyIndex++];
        if (StoryText.IsTold(line.Bg_name)) ShowBackground(line.Bg_name, isFirst);
        // A line without a tune silences the last one, so music that spans several lines is named
        // on each. A background, in contrast, stays until another is named.
        if (StoryText.IsTold(line.Bgm)) GM.sound.PlayTune(line.Bgm);
        else GM.sound.stopMusic();
        sounds.Play(line.Envir_audio);

        leftTex.Active = rightTex.Active = movie.Active = false;
        contentShow.Clear();
        cgShow.show("");
        // This comes before Happen, because a movie on the first line has to set it back to false.
        if (isFirst) startShowWord = true;
        if (!Happen(line.Effect_id2 ?? "")) return;

        var delay = isFirst ? OpeningTime : 0;
        ShowPeople(line, delay);
        contentShow.setInfo(line, delay);
    }

    private void FindStage(StoryProxy proxy)
    {
        this.proxy = proxy;
        (bgTex, tempbgTex) = (bg.GetOrAdd<BGTexShow>(), tempbg.GetOrAdd<BGTexShow>());
        (leftAm, rightAm) = (leftSlot.GetOrAdd<StoryActor>(), rightSlot.GetOrAdd<StoryActor>());
        contentShow = storyCon.GetOrAdd<ContentShow>();
        playerMovie = movie.GetOrAdd<PlayMovie>();
        cgShow = Node.GetOrAdd<CGShow>();
        black.Alpha = 0;
        contentShow.init();
        storyCon.Active = false;
        Node.GetOrAdd<Panel>().Order = GM.storyLayer;
    }

    private void EmptyStage()
    {
        leftAm.Hide();
        rightAm.Hide();
        leftTex.Active = rightTex.Active = false;
        playerMovie.Clear();
        // Without this a story left during a held picture would keep inCGTime set, and the next
        // one would ignore taps.
        EndPicture();
        // A flash may be half done. Its waiting second half and its running fade both end before
        // the alpha is set, or they would change it again.
        Timer.cancelInvoke(EndFlash);
        StopFade(black.Node);
        black.Alpha = 0;
    }

    private void ClearStage()
    {
        EmptyStage();
        StopFade(bg);
        StopFade(tempbg);
        bgTex.Clear();
        tempbgTex.Clear();
        storyCon.Active = false;
        contentShow.Clear();
        sounds.Clear();
    }

    /// <summary>
    /// The callbacks go too: one left from TurnBackground would later switch off a node that is in
    /// use again. A node that has never faded has no tween and is left alone.
    /// </summary>
    private static void StopFade(Node node)
    {
        if (node.Get<AlphaTween>() is not { } fade) return;

        fade.On = false;
        fade.onFinished.Clear();
    }

    /// <summary>Hides the stage. What comes next appears out of the dark, and can be touched at once.</summary>
    private void Leave()
    {
        if (isafter == After) Untold = 0;
        hideStoryView();
        DropCurtain(FrontCurtain, 0);
    }

    /// <summary>The dark, before the stage or behind it, for as long as the stage takes to open.</summary>
    /// <param name="alpha">What it fades to meanwhile.</param>
    private void DropCurtain(int order, float alpha)
    {
        var curtain = BlackTexGO.Copy();
        // The curtain hangs beside the view, not in it: Leave has just switched the view's node
        // off, and a child would vanish with it.
        curtain.SetParent(Node.Parent, keepWorld: false);
        if (curtain.Get<BoxCollider>() is { } touches) curtain.Remove(touches);
        curtain.Add<Panel>().Order = order;
        // UnlockChapter switches BlackTexGO off, and a copy of it may then start switched off.
        curtain.Active = true;
        AlphaTween.Begin(curtain, OpeningTime, alpha).onFinished.AddOnce(curtain.Destroy);
    }

    /// <summary>Gets the pictures and people of a story ready while its first lines are read.</summary>
    private static void Prepare(List<RuleConf_story> lines)
    {
        var places = lines.Select(static line => line.Bg_name).Where(StoryText.IsTold).Distinct().Select(static name => $"textures/{PictureFolder}/{name}");
        // Each person is loaded once, however many lines name them: code "k1" gives
        // "animation/k1/k1_SkeletonData". A path with ".." in it is not asked for.
        var people = lines.SelectMany(static line => new[] { line.Man_id1, line.Man_id2 }).Where(StoryText.IsTold).Distinct().Select(static code => $"animation/{code}/{code}_SkeletonData");
        Assets.Warm(places.Concat(people).Where(static path => !path.Contains("..", StringComparison.Ordinal)));
    }

    private void ShowBackground(string name, bool isFirst)
    {
        bgTex.Node.Active = true;
        bgTex.setTexAlpha(name, PictureFolder, () =>
        {
            // After the turn bgTex is the other node, so the lines below fill the upper picture
            // and leave the old one to fade out.
            if (!isFirst) TurnBackground();
            bgTex.setMainTexture(name, PictureFolder);
            bgTex.tex.Alpha = 0;
            // The tween of this node may still hold the callback from when it was the old picture.
            // Left there, it would switch the new picture off at the end of its fade.
            AlphaTween.Begin(bgTex.Node, BackgroundTime, 1).onFinished.Clear();
        });
    }

    // The new picture is always the upper one, so that nothing shines through while they change.
    private void TurnBackground()
    {
        var old = bgTex;
        (bgTex, tempbgTex) = (tempbgTex, bgTex);
        (bgTex.tex.Depth, old.tex.Depth) = (2, 1);
        // The callback holds the local old and not a field, since the fields may have traded
        // places again within the half second.
        AlphaTween.Begin(old.Node, BackgroundTime, 0).onFinished.Set(() => old.Node.Active = false);
        bgTex.Node.Active = true;
    }

    /// <returns>Whether the line itself is shown, too.</returns>
    private bool Happen(string effect)
    {
        // "eff=black" gives ("eff", "black") and "cg" gives ("cg", ""). Anything after a second
        // "=" is dropped.
        var (name, argument) = effect.Split('=') is [var what, var with, ..] ? (what, with) : (effect, "");
        switch (name)
        {
            case "movie":
                if (Scene.Find("PureBlackBlocker(Clone)") is { } blocker) blocker.Active = false;
                leftAm.Hide();
                rightAm.Hide();
                movie.Active = true;
                // The tap that ends the movie must not turn a line, too.
                startShowWord = false;
                // Taps are let in first, or storyClickHandler would return at once. It gets null
                // because nobody tapped, so no tap sound is played.
                playerMovie.setMovie(argument, () =>
                {
                    startShowWord = true;
                    storyClickHandler(null);
                });
                return false;

            // Half a second to black, then EndFlash takes half a second back, while the line is
            // already shown. Another argument falls to the default and changes nothing.
            case "eff" when argument == "black":
                AlphaTween.Begin(black.Node, FlashTime, 1);
                Timer.invoke(EndFlash, FlashTime);
                return true;

            case "cg":
                inCGTime = true;
                contentShow.Hold(true);
                Timer.invoke(EndPicture, PictureTime);
                return true;

            // Whoever is not found in rightAm is taken to be in leftAm.
            case "leave":
                proxy.setSkeletonAlpha((rightAm.Is(argument) ? rightAm : leftAm).figure);
                return true;

            // The story halts here. showStoryView("1") resumes it with the line after this one.
            case TakesName:
                PageManager.StartCreate();
                hideStoryView();
                return false;

            case "unlockChapter":
                UnlockChapter();
                return false;

            default:
                if (name.Equals("shock", StringComparison.OrdinalIgnoreCase)) GM.facade.Send(Notices.ShakeCamera);
                return true;
        }
    }

    private void EndFlash() => AlphaTween.Begin(black.Node, FlashTime, 0);

    /// <summary>
    /// Called by the timer after two seconds, or earlier by EmptyStage. In the second case the
    /// timer is still waiting and would cut short a later picture.
    /// </summary>
    private void EndPicture()
    {
        Timer.cancelInvoke(EndPicture);
        inCGTime = false;
        contentShow.Hold(false);
    }

    private void UnlockChapter()
    {
        // The view's node stays active, since the unlock display is created on it. Clear empties
        // the stage and stops further taps.
        ChapterUnlock.Create(Node).setInfo(1, FirstChapter);
        BlackTexGO.Active = false;
        Clear();
    }

    /// <summary>Who stays keeps the place; who comes takes the one opposite.</summary>
    private void ShowPeople(RuleConf_story line, float delay)
    {
        // leftAm and rightAm are two slots, not sides; the side is the StoryPlace. If leftAm shows
        // A on the left and the line names B first and A second, rightAm becomes host, A stays
        // left as guest, and B comes on the right.
        var host = leftAm.Is(line.Man_id1) || rightAm.Is(line.Man_id2) ? leftAm : rightAm;
        var guest = host == leftAm ? rightAm : leftAm;
        // A person alone stands in the centre. If a second one joins, the first moves left and the
        // newcomer takes the right.
        var hostPlace = !StoryText.IsTold(line.Man_id2) ? StoryPlace.Centre
            : (guest.Is(line.Man_id2) ? guest.place == StoryPlace.Left : host.place == StoryPlace.Right) ? StoryPlace.Right : StoryPlace.Left;
        var guestPlace = !StoryText.IsTold(line.Man_id1) ? StoryPlace.Centre : hostPlace == StoryPlace.Left ? StoryPlace.Right : StoryPlace.Left;
        Show(host, line.Man_id1, line.Man_face_id1, hostPlace, StoryText.IsTold(line.Is_light1), delay);
        Show(guest, line.Man_id2, line.Man_face_id2, guestPlace, StoryText.IsTold(line.Is_light2), delay);
        // The name goes to the side of the lit person; if both are lit, the first one has it.
        contentShow.PutName(StoryText.IsTold(line.Is_light1) ? hostPlace : StoryText.IsTold(line.Is_light2) ? guestPlace : StoryPlace.Centre);
    }

    private static void Show(StoryActor actor, string? code, string? face, StoryPlace place, bool isLit, float delay)
    {
        if (StoryText.IsTold(code)) actor.Show(code, face ?? Config.SkinName_Face0, place, isLit, delay);
        else actor.Leave();
    }
}
