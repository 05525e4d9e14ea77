/*
 * Plays the update at the title against web, which maps the path of an address to the bytes of its
 * answer; a missing path and a null both count as no answer. Publish fills it with a version file,
 * a list of sizes, a manifest and bundles, and Update opens a Title on it, accepts what is offered
 * and runs the checks while that title is open. The titles of one test share folder, so each start
 * finds what earlier ones have stored. The test framework makes a new instance for each case, so
 * web and folder begin empty every time.
 */
using System.Text;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane.Game.Tests.Startup;

/// <summary>The update, against a resource server that does everything wrong.</summary>
public sealed class UpdateTests : IDisposable
{
    /// <summary>
    /// Compared with the whole of Title.Message, which joins the texts of both labels, so nothing
    /// may stand beside it.
    /// </summary>
    private const string Retry = "您的网络似乎不通畅，请重试";
    private const string Poem = "poems/moon.assetbundle";

    private readonly string folder = Directory.CreateTempSubdirectory("orvane-test-").FullName;
    private readonly Dictionary<string, byte[]?> web = [];

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("gone")]
    [InlineData("cut off")]
    [InlineData("damaged")]
    public void Old_bundles_serve_until_the_new_ones_are_whole(string fault)
    {
        // This update has to succeed, so that folder holds an old bundle to fall back on.
        Publish(31, (Poem, "old"));
        Update(static title => Assert.Equal("old", Read()));

        Publish(32, (Poem, "new"));
        var whole = web["/qvgame/Android_32/poems/moon.zip"]!;
        // The manifest keeps the hash of the whole file in all three cases. "cut off" loses its
        // last nine bytes, while "damaged" has nine zero bytes in their place, so its length is
        // right and only the content gives it away.
        web["/qvgame/Android_32/poems/moon.zip"] = fault switch
        {
            "gone" => null,
            "cut off" => whole[..^9],
            _ => [.. whole[..^9], .. new byte[9]],
        };
        // The tap accepts the offer and the download fails, so a second dialog is awaited instead
        // of the title.
        Update(title =>
        {
            Assert.Equal(Retry, Title.Message);
            Assert.Equal("old", Read());
        }, expectTitle: false);

        // Only the file is mended and the version stays 32, so the failed start must not have
        // recorded 32 as done.
        web["/qvgame/Android_32/poems/moon.zip"] = whole;
        Update(static title => Assert.Equal("new", Read()));
        // Now 32 is complete in folder, and one more start has to manage without a single request
        // below Android_32.
        Update(static title => Assert.DoesNotContain(title.Asked, static address => address.Contains("Android_32", StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData("/qvgame/version.txt", null)]
    [InlineData("/qvgame/version.txt", "")]
    [InlineData("/qvgame/version.txt", "<html>busy</html>")]
    [InlineData("/qvgame/version.txt", "[]")]
    [InlineData("/qvgame/Android_31/versionInfo.txt", null)]
    [InlineData("/qvgame/Android_31/Android.manifest", null)]
    [InlineData("/qvgame/Android_31/Android.manifest", "<html>busy</html>")]
    public void Every_failure_can_be_tried_again(string path, string? answer)
    {
        Publish(31, (Poem, "new"));
        var right = web[path];
        // Null stands for no answer at all, while "" becomes an answer of zero bytes; both must
        // end in the same dialog.
        web[path] = answer is null ? null : Encoding.UTF8.GetBytes(answer);
        using var title = new Title(web, folder);
        title.Until(static () => Title.Message is not null);
        Assert.Equal(Retry, Title.Message);

        // The answer is put right while the same title stays open, so the button itself has to
        // start the check again.
        web[path] = right;
        title.Tap("Btn");
        // Publish writes a totalSize of 0, hence 0.00M. The retry and the offer share the button
        // name Btn, so the text has to be awaited before the second tap, or it could hit the wrong
        // dialog.
        title.Until(static () => Title.Message?.Contains("更新包大小：0.00M", StringComparison.Ordinal) == true);
        title.Tap("Btn");
        title.Until(static () => Title.IsOpen);
    }

    [Fact]
    public void Two_switches_stand_in_the_control_file_and_without_it_all_begins_anew()
    {
        web["/qvgame/IOS/Control/Control.txt"] = "7;0;1\n"u8.ToArray();
        using var title = new Title(web, folder);
        // No version file is published here, so the start halts at a dialog, with Main in the
        // scene to run ReadControl.
        title.Until(static () => Title.Message is not null);
        Scene.Find<Main>()!.StartRoutine(Main.ReadControl());
        // From "7;0;1" the first number is kept as it is, 0 becomes false and 1 becomes true.
        title.Until(static () => Main.Control == (7, false, true));

        web.Clear();
        // The old Main is held on to, because only its end, followed by finding another, shows
        // that the scene was built anew.
        var first = Scene.Find<Main>()!;
        first.StartRoutine(Main.ReadControl());
        title.Until(() => !first.Alive());
        Assert.NotNull(Scene.Find<Main>());
    }

    // Newer bundles may take the place of those whose download has failed.
    [Fact]
    public void A_retry_gets_what_is_newest_by_then()
    {
        Publish(31, (Poem, "old"));
        // Version file and manifest are in order and only the bundle is missing, so the first tap
        // accepts the offer and the failure comes during the download.
        web["/qvgame/Android_31/poems/moon.zip"] = null;
        using var title = new Title(web, folder);
        title.Until(static () => Title.Message is not null);
        title.Tap("Btn");
        title.Until(static () => Title.Message == Retry);

        // Version 31 keeps its gap for good. The retry can succeed only if it reads the version
        // file again and turns to 32.
        Publish(32, (Poem, "newest"));
        title.Tap("Btn");
        title.Until(static () => Title.Message?.Contains("更新包大小", StringComparison.Ordinal) == true);
        title.Tap("Btn");
        title.Until(static () => Title.IsOpen);
        Assert.Equal("newest", Read());
    }

    [Fact]
    public void An_update_within_a_run_needs_no_restart()
    {
        Publish(31, (Poem, "old"));
        Update(title =>
        {
            Assert.Equal("old", Read());
            Publish(32, (Poem, "new"));
            Scene.Load(Config.SceneName.Login);
            // Accept returns at once when it finds the title open without a dialog, so the new
            // offer is awaited first.
            title.Until(static () => Title.Message is not null);
            Accept(title);
            // The poem was read before in this same run, so a copy kept in memory must give way
            // too.
            Assert.Equal("new", Read());
        });
    }

    [Fact]
    public void What_one_world_hands_out_stays_in_it()
    {
        // The worlds share folder, the version 31 and the name of the bundle, so only the content
        // tells whose bundle is read.
        foreach (var world in (string[])["far.", "near.example-17080.", "[--1]-17080."])
        {
            Publish(31, (Poem, world));
            Update(_ => Assert.Equal(world, Read()), world: world);
        }

        // The player's own world offers no bundle, so Read must give null in spite of the three
        // poems in folder. The first world's poem must have outlived the two that came after it,
        // and is still read though the server now names 30 with an empty manifest.
        Publish(30);
        Update(static _ => Assert.Null(Read()));
        Update(static _ => Assert.Equal("far.", Read()), world: "far.");
    }

    [Fact]
    public void A_friends_rules_in_the_players_own_folder_go_once_her_world_names_its_own()
    {
        // Update is called without a world, so these rules land among the player's own files.
        Publish(31, ("config/gamerule.assetbundle", "a friend's"));
        Update(static _ => Assert.Equal("a friend's", GM.asset.Rules.Rules));

        // Version 30 is lower than the stored 31 and brings no bundle that could replace the
        // friend's rules. The mark alone has to make the game return to the packaged ones.
        Publish(30, [], Packaged().Mark);
        Update(static _ => Assert.Equal(AssetManager.PackagedRules, GM.asset.Rules));
    }

    // What she reads there may not be what she pays.
    [Theory]
    [InlineData("far.", null, Session.NamesNoRules)]
    [InlineData("far.", 7, null)]
    [InlineData("", null, null)]
    public void A_friends_world_that_names_no_rules_is_told_at_the_title(string world, int? rules, string? bubble)
    {
        Publish(30, [], rules);
        using var title = new Title(web, folder, world);
        title.Until(static () => Title.IsOpen);
        // A null stands for no manager as well as for no bubble. The player's own world names no
        // rules either in the last case, but gets no warning.
        Assert.Equal(bubble, Scene.Find<BubbleManager>()?.Node.Below<Bubble>()?.Text);

        // Where the world has named some at the title and does no more, she has to read it there first.
        Assert.Equal(rules is not null, Session.Current.LacksRules(0));
    }

    [Fact]
    public void Rules_that_the_game_came_with_need_no_download()
    {
        // Names and bytes are those of the packaged rules, so the hashes in the manifest fit what
        // the game already has. The files must stand in folder afterwards all the same.
        Publish(31, [.. Packaged().Pack().Select(static bundle => (bundle.Key, bundle.Value))]);
        Update(static title =>
        {
            Assert.Equal(AssetManager.PackagedRules, GM.asset.Rules);
            Assert.DoesNotContain(title.Asked, static address => address.EndsWith(".zip", StringComparison.Ordinal));
            // The next version of the game may come with others.
            Assert.Equal(2, Directory.GetFiles($"{GM.basePath}/Android/config").Length);
        }, world: "far.");
    }

    [Fact]
    public void Bundles_of_an_update_show_each_others_pictures()
    {
        const string star = """<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"><path d="M0 0h20v20z"/></svg>""";
        // Written by hand, since Publish wraps its texts as .txt files and its manifest entries
        // have no "needs".
        web["/qvgame/version.txt"] = """{"tavro_code":"6","tavro_res":"31"}"""u8.ToArray();
        var entries = new List<string>();
        // The third bundle uses a sprite of the first and a picture of the second. Its needs are
        // pasted into the manifest entry as they stand and so begin with a comma; the other two
        // leave that place empty. The bundles have lower-case names, while the picture is asked
        // for as SMap900.
        foreach (var (name, file, content, needs) in new[]
        {
            ("atlas/moonlit", "Star.svg", star, ""),
            ("textures/storymap/smap900", "SMap900.svg", star, ""),
            ("prefabs/parts/moonlit", "moonlit.json", """{ "components": [{ "type": "Sprite", "atlas": "moonlit", "sprite": "Star" }, { "type": "PictureRenderer", "picture": "textures/storymap/SMap900" }] }""",
                """, "needs": ["atlas/moonlit.assetbundle", "textures/storymap/smap900.assetbundle"]"""),
        })
        {
            var bytes = Title.Bundle(file, content);
            web[$"/qvgame/Android_31/{name}.zip"] = bytes;
            entries.Add($$"""{"name":"{{name}}.assetbundle","hash":"{{Digest.MD5(bytes)}}"{{needs}}}""");
        }

        web["/qvgame/Android_31/versionInfo.txt"] = "totalSize:0|"u8.ToArray();
        web["/qvgame/Android_31/Android.manifest"] = Title.Bundle("manifest.json", $"[{string.Join(',', entries)}]");
        Update(static _ =>
        {
            var moonlit = GM.asset.loadReasource<Node>("prefabs/parts/moonlit")!.Copy();
            // The star is 20 wide, so this width shows that the sprite was really found in the
            // other bundle.
            Assert.Equal(20, moonlit.Get<Sprite>()!.Width);
            // The album tells its pictures apart by their names.
            Assert.Equal("SMap900", moonlit.Get<PictureRenderer>()!.Picture!.Name);
            Assert.Equal("SMap900", GM.asset.getTexture("SMap900", "storymap")!.Name);
        });
    }

    [Theory]
    [InlineData("../../stolen.assetbundle")]
    [InlineData("/tmp/stolen.assetbundle")]
    [InlineData("version.txt")]
    public void Names_that_lead_elsewhere_are_left_out(string name)
    {
        // The good poem comes after the bad name, so the bad one must be passed over without
        // ending the update.
        Publish(31, (name, "evil"), (Poem, "good"));
        Update(title =>
        {
            Assert.Equal("good", Read());
            Assert.DoesNotContain(title.Asked, static address => address.Contains("stolen", StringComparison.Ordinal));
            // The game keeps its own record under this name, with the 31 and 6 of the version
            // file. A bundle called version.txt would overwrite it, and the check of the addresses
            // would not notice.
            Assert.Equal("31;6\n", File.ReadAllText($"{folder}/Android/version.txt"));
        });
    }

    [Theory]
    [InlineData("7", "31", "您的游戏版本过低，请更新")]
    [InlineData("6", "0", null)]
    [InlineData("6", "", null)]
    public void The_version_file_decides(string code, string resources, string? message)
    {
        // No manifest for 31 is published. With code 7 the game must therefore stop before it
        // looks for resources, or another message would appear. The resources "0" and "" both mean
        // that there is nothing to fetch.
        web["/qvgame/version.txt"] = Encoding.UTF8.GetBytes($$"""{"tavro_code":"{{code}}","tavro_res":"{{resources}}"}""");
        using var title = new Title(web, folder);
        title.Until(static () => Title.IsOpen || Title.Message is not null);
        // A dialog or title that comes late gets three more seconds to show itself, so the result
        // has to last.
        title.Run.Step(3);
        Assert.Equal(message, Title.Message);
        Assert.Equal(message is null, Title.IsOpen);
    }

    [Fact]
    public void Logo_and_notice_go_at_a_tap()
    {
        web["/qvgame/version.txt"] = """{"tavro_code":"6","tavro_res":"0"}"""u8.ToArray();
        using var title = new Title(web, folder);
        // The limits are seconds and kept short, so each screen has to follow soon upon the tap.
        // Resources of 0 keep the dialog of the update out of the way.
        title.Until(static () => Scene.Find("sign") is not null, 0.2f);
        title.Tap("sign");
        title.Until(static () => Scene.Find<FCM>() is not null, 0.2f);
        title.Run.Step(0.2f);
        title.Tap("notice");
        title.Until(static () => Title.IsOpen, 1.3f);
    }

    [Fact]
    public void In_the_second_film_one_tap_leads_to_the_title()
    {
        web["/qvgame/version.txt"] = """{"tavro_code":"6","tavro_res":"0"}"""u8.ToArray();
        using var title = new Title(web, folder);
        // Nothing has been tapped yet, so the first film has to make way by itself within two
        // seconds.
        title.Until(static () => Scene.Find("knights") is not null, 2);
        title.Run.Step(0.2f);
        title.Tap("knights");
        title.Until(static () => Title.IsOpen, 1.3f);
    }

    [Fact]
    public void No_picture_of_the_start_is_empty()
    {
        web["/qvgame/version.txt"] = """{"tavro_code":"6","tavro_res":"0"}"""u8.ToArray();
        using var title = new Title(web, folder);
        // The scene needs a step before there is anything to find in it.
        title.Run.Step();
        // The assertion stands inside the condition, so the moon is looked for at every check on
        // the way and not just at the end.
        title.Until(static () =>
        {
            Assert.NotNull(Scene.Find("moon"));
            return Title.IsOpen;
        });
    }

    private static string? Read() => GM.asset.loadReasource<string>("poems/moon");

    /// <summary>
    /// Keeps a Runtime only while it reads the rules. Callers use it before Update opens a title,
    /// so the two runs do not overlap.
    /// </summary>
    private static RuleTexts Packaged()
    {
        using var run = new Runtime(new RunOptions { Stepped = true });
        return AssetManager.PackagedRules;
    }

    private void Update(Action<Title> check, bool expectTitle = true, string world = "")
    {
        using var title = new Title(web, folder, world);
        Accept(title, expectTitle);
        check(title);
    }

    /// <summary>
    /// Without a dialog there was nothing to fetch and the title is already open. Otherwise one tap
    /// accepts the offer, and expectTitle chooses whether the title or a further dialog is awaited.
    /// </summary>
    private static void Accept(Title title, bool expectTitle = true)
    {
        title.Until(static () => Title.IsOpen || Title.Message is not null);
        if (Title.Message is null) return;

        title.Tap("Btn");
        title.Until(() => expectTitle ? Title.IsOpen : Title.Message is not null);
    }

    /// <summary>
    /// Wraps each text in a bundle whose inner file takes the last part of the name:
    /// "poems/moon.assetbundle" holds moon.txt.
    /// </summary>
    private void Publish(int version, params (string Name, string Content)[] bundles) =>
        Publish(version, [.. bundles.Select(static bundle => (bundle.Name, Title.Bundle(Path.GetFileNameWithoutExtension(bundle.Name) + ".txt", bundle.Content)))]);

    /// <summary>
    /// Each call replaces the version file, so the latest one decides, while the files of other
    /// versions stay in web. Hashes are taken here, so a test that wants a broken bundle changes
    /// web afterwards. Without rules the field is written as an empty text, not left out.
    /// </summary>
    private void Publish(int version, (string Name, byte[] File)[] bundles, int? rules = null)
    {
        web["/qvgame/version.txt"] = Encoding.UTF8.GetBytes($$"""{"tavro_code":"6","tavro_res":"{{version}}","rules":"{{rules}}"}""");
        var (sizes, entries) = ("", new List<string>());
        foreach (var (name, file) in bundles)
        {
            web[$"/qvgame/Android_{version}/{name.Replace(".assetbundle", "", StringComparison.Ordinal)}.zip"] = file;
            sizes += $"{name}:{file.Length}|";
            entries.Add($$"""{"name":"{{name}}","hash":"{{Digest.MD5(file)}}"}""");
        }

        web[$"/qvgame/Android_{version}/versionInfo.txt"] = Encoding.UTF8.GetBytes(sizes + "totalSize:0|");
        web[$"/qvgame/Android_{version}/Android.manifest"] = Title.Bundle("manifest.json", $"[{string.Join(',', entries)}]");
    }
}
