/*
 * Runs a world that hands out its rules to clients and checks the version, the manifest and the
 * bundles it serves. Write puts rule texts into the assets folder, which the world reads when it
 * opens, so a change there counts after a Restart. Publish puts finished bundles into the world's
 * own folder, and these are noticed while it runs. Version and List ask over the web, so they show
 * what a client would get at that moment.
 */
using System.IO.Compression;
using System.Text.Json.Nodes;

namespace Orvane.World.Tests;

/// <summary>What a world hands out to those who join.</summary>
public sealed class UpdateTests : IDisposable
{
    private const string Rules = "config/gamerule.assetbundle";
    private const string Boards = "config/gamemap.assetbundle";

    private readonly string assets = Directory.CreateTempSubdirectory("orvane-").FullName;
    private readonly TestWorld world;

    public UpdateTests()
    {
        // The rules must be there before the world opens, because it reads them then.
        Write(price: 280);
        world = new TestWorld(assets: assets, handsOutRules: true);
    }

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(assets, recursive: true);
    }

    [Fact]
    public void The_version_grows_with_every_change_and_never_falls()
    {
        Assert.Equal(31, Version);
        // Opening again with the same rules is no change and keeps the number.
        world.Restart();
        Assert.Equal(31, Version);
        world.Restart(_ => Write(price: 380));
        Assert.Equal(32, Version);
        Assert.Equal([Rules, Boards], List());
        // The first price comes back, but not its number: 33 follows 32, so a client that has 32
        // sees something newer.
        world.Restart(_ => Write(price: 280));
        Assert.Equal(33, Version);
        Assert.Contains("\"AssetBundleVersion\":\"33\"", world.Get("/VersionNew.aspx"), StringComparison.Ordinal);
    }

    // Files may change under a world that runs. It plays on by those that it began with.
    [Fact]
    public void Whoever_joins_gets_the_rules_that_are_played_by()
    {
        Write(price: 380);
        using var bundle = new ZipArchive(world.Read($"/qvgame/Android_31/config/gamerule.zip"));
        var rules = ConfigText.Unpack<RuleModelVO>(new StreamReader(bundle.Entries[0].Open()).ReadToEnd());
        Assert.Equal(280, rules.Conf_itemss![0].Price);
    }

    [Fact]
    public void Published_bundles_come_together_with_the_rules()
    {
        // The world goes one above what was published, from 40 to 41. The published list names the
        // rules too, yet they appear once, after the other bundles.
        Publish(40, "poems/moon.assetbundle", Rules);
        Assert.Equal(41, Version);
        Assert.Equal(["poems/moon.assetbundle", Rules, Boards], List());
        // The world's own two bundles stand first with their sizes, but the total stays at the
        // published 4.
        Assert.Matches(@"^config/gamerule\.assetbundle:\d+\|config/gamemap\.assetbundle:\d+\|poems/moon\.assetbundle:4\|totalSize:4\|$", world.Get("/qvgame/Android_41/versionInfo.txt"));
        Assert.Equal("moon", world.Get("/qvgame/Android_41/poems/moon.zip"));

        // 41 is the number the world already serves, so it must move on to 42. The new list
        // replaces the old one, and moon is gone from it.
        Publish(41, "poems/sun.assetbundle");
        Assert.Equal(42, Version);
        Assert.Equal(["poems/sun.assetbundle", Rules, Boards], List());
    }

    private int Version => int.Parse(JsonNode.Parse(world.Get("/qvgame/version.txt"))!["tavro_res_6"]!.ToString());

    /// <summary>
    /// The manifest is a zip whose first entry is a JSON array. The version is asked anew on each
    /// call, so the list belongs to the current one.
    /// </summary>
    private string[] List()
    {
        using var bundle = new ZipArchive(world.Read($"/qvgame/Android_{Version}/Android.manifest"));
        return [.. JsonNode.Parse(bundle.Entries[0].Open())!.AsArray().Select(static entry => entry!["name"]!.ToString())];
    }

    /// <summary>
    /// A single price is all that differs between calls, which makes it both the change and the
    /// mark by which a test knows the rules.
    /// </summary>
    private void Write(int price)
    {
        var rules = SmallContent.Rules();
        rules.Conf_itemss![0].Price = price;
        Directory.CreateDirectory($"{assets}/config");
        File.WriteAllText($"{assets}/config/GameRule.txt", ConfigText.Pack(rules));
        File.WriteAllText($"{assets}/config/GameMap.txt", ConfigText.Pack(SmallContent.Maps()));
    }

    private void Publish(int version, params string[] names)
    {
        var folder = Directory.CreateDirectory($"{world.Folder}/qvgame/Android_{version}/poems").Parent!.FullName;
        File.WriteAllText($"{world.Folder}/qvgame/version.txt", $$"""{"tavro_code":"6","tavro_res":"{{version}}"}""");
        // Plain text of four letters is enough, as the world passes it on unopened. Its length is
        // the 4 written in versionInfo.
        File.WriteAllText($"{folder}/poems/moon.zip", "moon");
        File.WriteAllText($"{folder}/versionInfo.txt", "poems/moon.assetbundle:4|totalSize:4|");
        var list = new JsonArray([.. names.Select(static name => new JsonObject { ["name"] = name, ["hash"] = new string('0', 32) })]);
        File.WriteAllBytes($"{folder}/Android.manifest", RuleTexts.Bundle("manifest.json", System.Text.Encoding.UTF8.GetBytes(list.ToJsonString())));
    }
}
