/*
 * Checks the life of objects and their scripts: when callbacks come, what a copy holds, how
 * routines and repeats end, and how objects are found and placed. Witness writes each of its
 * callbacks except EveryFrame into the static list Heard, and the tests compare that list with the
 * expected order. Since the list is shared by all witnesses, it has to be emptied right before the
 * part that a test looks at. Time moves when a test calls Step on its run.
 */
using System.Collections;
using System.Numerics;

namespace Orvane.Engine.Tests.Core;

public sealed class LifeTests : IDisposable
{
    private readonly Runtime run = new(new RunOptions { Stepped = true, Strict = true });

    public LifeTests() => Types.Register(typeof(LifeTests).Assembly);

    public void Dispose() => run.Dispose();

    public sealed class Witness : Script
    {
        /// <summary>
        /// Static, so that copies made by the engine write into the same list, and entries stay
        /// there until someone clears them.
        /// </summary>
        public static readonly List<string> Heard = [];

        public string Say { get; set; } = "";

        public Witness? Friend { get; set; }

        public bool HidesInCreated { get; set; }

        public int Frames { get; private set; }

        protected override void Created()
        {
            Tell("created");
            // Comes after Tell, so "created" is heard even from one that hides itself.
            if (HidesInCreated) Node.Active = false;
        }

        protected override void Enabled() => Tell("enabled");

        protected override void Disabled()
        {
            Tell("disabled");
            // Switches the object off by itself while its parent is the one going off, so the
            // return of the parent does not bring it back.
            Node.Active = false;
        }

        protected override void Started() => Tell("started");

        protected override void EveryFrame() => Frames++;

        protected override void Destroyed() => Tell("destroyed");

        /// <summary>
        /// Trim takes away the blank in front when Say is empty, so such a witness is heard as
        /// "created" and not " created".
        /// </summary>
        private void Tell(string what) => Heard.Add($"{Say} {what}".Trim());

        /// <summary>
        /// Has no end of its own, so a list that stops growing shows that the engine dropped the
        /// routine.
        /// </summary>
        public IEnumerator Count(List<int> into)
        {
            for (var i = 0; ; i++)
            {
                into.Add(i);
                yield return null;
            }
        }

        private void Beat() => Heard.Add("beat");

        /// <summary>
        /// The word is null when the message was sent without one, and it is then heard as
        /// "nothing".
        /// </summary>
        private void Told(string? word) => Heard.Add(word ?? "nothing");
    }

    /// <summary>
    /// Empties the list first and then makes the object, so what the new witness tells is left in
    /// it. Say is set after Add, so what is told during Add comes without the name. Tests therefore
    /// clear the list again.
    /// </summary>
    private static Witness Make(string name, Node? parent = null, string? say = null)
    {
        Witness.Heard.Clear();
        var node = new Node(name);
        if (parent is not null) node.SetParent(parent, keepWorld: false);
        var witness = node.Add<Witness>();
        witness.Say = say ?? "";
        return witness;
    }

    [Fact]
    public void A_copy_is_whole_before_any_of_its_scripts_is_created()
    {
        var parent = Make("page", say: "page");
        var child = Make("row", parent.Node, say: "row");
        parent.Friend = child;
        child.Friend = parent;
        Witness.Heard.Clear();

        var copy = parent.Node.Copy();

        Assert.Equal("page(Clone)", copy.Name);
        // Both are created before either is enabled, the parent first each time, so a script can
        // use its references in Created.
        Assert.Equal(["page created", "row created", "page enabled", "row enabled"], Witness.Heard);
        // Friend pointed from one original to the other, and in the copy it has to point to the
        // copied partner.
        Assert.Same(copy.Child<Witness>("row"), copy.Get<Witness>()!.Friend);
        Assert.Same(copy.Get<Witness>(), copy.Child<Witness>("row")!.Friend);
    }

    [Fact]
    public void A_hidden_part_of_a_copy_is_created_at_its_first_showing()
    {
        var page = new Node("page");
        var row = Make("row", page, say: "row");
        row.Node.Active = false;
        Witness.Heard.Clear();

        var copy = page.Copy();
        Assert.Empty(Witness.Heard);

        copy.Child("row")!.Active = true;
        Assert.Equal(["row created", "row enabled"], Witness.Heard);

        // Started does not come with the showing but with the next step.
        run.Step();
        Assert.Equal("row started", Witness.Heard[^1]);
    }

    [Fact]
    public void Callbacks_run_once_for_each_real_change()
    {
        var parent = new Node("parent");
        var bubble = Make("bubble", parent);
        Witness.Heard.Clear();

        // The bubble sets Active to false while it is already going off, which must not be told a
        // second time.
        parent.Active = false;
        parent.Active = true;

        // It switched itself off inside its own callback, so it stays off when the parent returns.
        Assert.Equal(["disabled"], Witness.Heard);
        Assert.False(bubble.Node.Active);
    }

    [Fact]
    public void One_that_hides_itself_while_it_is_created_is_neither_enabled_nor_disabled()
    {
        var shy = new Node("shy") { Active = false };
        Witness.Heard.Clear();
        var witness = shy.Add<Witness>();
        // Set on the original, which is inactive, and carried over to the copy. The copy is then
        // created when it is shown, and hides itself before it would be enabled.
        witness.HidesInCreated = true;
        Witness.Heard.Clear();

        shy.Copy().Active = true;

        Assert.Equal(["created"], Witness.Heard);
    }

    [Fact]
    public void Destroying_ends_look_ups_frames_and_routines_at_once()
    {
        var witness = Make("late");
        var counted = new List<int>();
        witness.StartRoutine(witness.Count(counted));
        witness.CallRepeatedly("Beat", 0, 0.02f);
        run.Step();

        witness.Node.Destroy();
        // Clears what the destroying itself told, so the empty list below proves that no beat came
        // afterwards.
        Witness.Heard.Clear();
        run.Step(1);

        Assert.False(witness.Alive());
        Assert.Null(Scene.Find("late"));
        Assert.Empty(Witness.Heard);
        // Both numbers come from before the destroying; the long step adds none.
        Assert.Equal([0, 1], counted);
    }

    [Fact]
    public void A_short_repeat_comes_more_than_once_in_a_long_frame_and_survives_hiding()
    {
        var witness = Make("clock");
        witness.CallRepeatedly("Beat", 0.02f, 0.02f);
        witness.Node.Active = false;
        Witness.Heard.Clear();

        run.Step(1);

        // One step of 1 holds 1 / 0.02 = 50 beats, and they come although the object was hidden
        // before.
        Assert.Equal(50, Witness.Heard.Count);
    }

    [Fact]
    public void A_message_goes_up_to_every_script_that_has_the_method()
    {
        var top = Make("top");
        var middle = new Node("middle");
        middle.SetParent(top.Node, keepWorld: false);
        var low = Make("low", middle);
        low.Node.Active = false;
        Witness.Heard.Clear();

        low.SendUp("Told", "hello");
        low.SendUp("Told");

        // Each message is heard by low, although it is hidden, and by top. The object between them
        // has no script and does not stop it.
        Assert.Equal(["hello", "hello", "nothing", "nothing"], Witness.Heard);
    }

    [Fact]
    public void Only_active_objects_are_found_by_name_but_hidden_ones_by_path()
    {
        var page = new Node("page");
        var part = new Node("part (1)");
        part.SetParent(page, keepWorld: false);
        part.Active = false;

        Assert.Null(Scene.Find("part (1)"));
        Assert.Same(part, page.Child("part (1)"));
        Assert.Null(page.Child("part (1)/none"));
    }

    /// <summary>
    /// The scales differ at most in sign between the axes. With unequal sizes a turned parent would
    /// shear its children, and no position, angle and scale could undo that.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(30, 2, 2)]
    [InlineData(30, -1, 1)]
    public void Hanging_an_object_elsewhere_keeps_its_place_in_the_world(float angle, float scaleX, float scaleY)
    {
        var above = new Node("above") { Position = new Vector3(100, -50, 0), Angle = angle, Scale = new Vector3(scaleX, scaleY, 1) };
        var other = new Node("other") { Position = new Vector3(-7, 3, 0), Angle = 15 };
        var node = new Node("node") { Position = new Vector3(10, 20, 0), Angle = 5 };
        node.SetParent(other, keepWorld: false);
        // A point away from the origin of the node shows a wrong angle or scale as well as a wrong
        // position.
        var corner = node.ToWorld(new Vector3(10, 4, 0));

        node.SetParent(above, keepWorld: true);

        var after = node.ToWorld(new Vector3(10, 4, 0));
        Assert.True(Vector3.Distance(corner, after) < 0.01f, $"{corner} became {after}");
    }

    [Fact]
    public void A_beam_lying_along_z_points_at_its_target()
    {
        // A target two cells to the right and one down.
        var down = MathF.Atan2(1, 2) * 180 / MathF.PI;
        // The target is 170 to the right and 85 down, which is 170 * √5 / 2, or about 190, away.
        // The scale along z stretches the local 170 to just that length.
        var beam = new Node("beam") { Euler = new Vector3(down, 90, 90), Scale = new Vector3(2.5f, 1, MathF.Sqrt(5) / 2) };

        var tip = beam.ToWorld(new Vector3(0, 0, 170));

        Assert.Equal(170, tip.X, 0.1f);
        Assert.Equal(-85, tip.Y, 0.1f);
    }
}
