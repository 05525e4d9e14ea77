/*
 * Packs small zip archives in memory, opens them with AssetBundle.FromBytes and checks what can be
 * taken out of them, even when an archive or its manifest is damaged. Begin comes before a bundle
 * is opened, since it starts the run and sends what is logged to Said. Bad input gives null or a
 * shorter list, and the count of Said checks that it was told.
 */
namespace Orvane.Engine.Tests.Loading;

public sealed class BundleTests : SmallAssets
{
    private const string Hash = "0123456789abcdef0123456789ABCDEF";

    [Fact]
    public void What_was_taken_lives_on_after_the_release()
    {
        // This star lies in the folder of the run, not in the bundle, so the row takes one picture
        // from each place.
        Write("atlas/common/star.svg", Square);
        Begin();
        var bundle = AssetBundle.FromBytes(Zip(
            ("Textures/Item/Apple (2).svg", Square),
            ("prefabs/row.json", """{ "components": [{ "type": "PictureWidget", "picture": "textures/item/apple (2)" }, { "type": "PictureRenderer", "picture": "atlas/common/star" }] }""")))!;
        Assert.Equal(["textures/item/apple (2).svg", "prefabs/row.json"], bundle.Names);

        var row = bundle.Load<Node>("row")!;
        var apple = bundle.Load<Picture>("apple (2)");
        Assert.Null(bundle.Load<Picture>("pear"));
        bundle.Release();

        // The released bundle gives nothing more, but the row still holds the same picture object,
        // so its copies do too.
        Assert.Null(bundle.Load<Picture>("apple (2)"));
        Assert.Same(apple, row.Copy().Get<PictureWidget>()!.Picture);
        Assert.Equal(20, row.Copy().Get<PictureRenderer>()!.Picture!.Width);
        Assert.Equal(255, apple!.GetPixels()[0]);
    }

    [Fact]
    public void An_entry_that_climbs_out_is_left_out()
    {
        Begin();
        var bundle = AssetBundle.FromBytes(Zip(("../../evil.svg", Square), ("a/../../evil.svg", Square), ("/evil.svg", Square), (@"..\evil.svg", Square), ("good.svg", Square)))!;
        // The entry a/../../evil.svg goes one folder down and two up, so it ends outside as well.
        Assert.Equal(["good.svg"], bundle.Names);
        Assert.Equal(4, Said.Count);
    }

    [Fact]
    public void Damage_is_told_and_stops_nothing()
    {
        Begin();
        var bytes = Zip(("first.txt", new string('a', 5000)), ("second.txt", "b"));
        // An entry starts with a header of 30 bytes and its name, here 9 bytes, so byte 40 lies in
        // the packed text of first.txt.
        bytes.AsSpan(40, 12).Clear();
        var bundle = AssetBundle.FromBytes(bytes)!;
        Assert.Null(bundle.Load<string>("first"));
        Assert.Equal("b", bundle.Load<string>("second"));
        // A zip ends with a record of at least 22 bytes that leads to its index; cutting 30 bytes
        // takes it away.
        Assert.Null(AssetBundle.FromBytes(bytes[..^30]));
        Assert.Null(AssetBundle.FromBytes([]));
        Assert.Equal(3, Said.Count);
    }

    [Fact]
    public void A_manifest_knows_indirect_needs_even_in_a_circle()
    {
        Begin();
        var manifest = AssetManifest.From(AssetBundle.FromBytes(Zip(("manifest.json",
            $$"""[{"name":"z/b","hash":"{{Hash}}","needs":["c"]},{"name":"a","hash":"{{Hash}}"},{"name":"c","hash":"{{Hash}}","needs":["d","z/b"]}]""")))!)!;
        Assert.Equal(["z/b", "a", "c"], manifest.Names);
        // From z/b the way goes to c, then to d and back to z/b, which is not listed as its own
        // need. The name d is listed although it has no entry and therefore no hash.
        Assert.Equal(["c", "d"], manifest.NeedsOf("z/b"));
        Assert.Empty(manifest.NeedsOf("nobody"));
        Assert.Equal((Hash, null), (manifest.HashOf("a"), manifest.HashOf("d")));
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("[null]")]
    [InlineData("""[{"hash":"0123456789abcdef0123456789abcdef"}]""")]
    [InlineData("""[{"name":"a","hash":"short"}]""")]
    [InlineData("""[{"name":"a","hash":"0123456789abcdef0123456789abcdeg"}]""")]
    [InlineData("""[{"name":"a","hash":"0123456789abcdef0123456789abcdef","needs":[null]}]""")]
    [InlineData("""[{"name":"a","hash":"0123456789abcdef0123456789abcdef"},{"name":"a","hash":"0123456789abcdef0123456789abcdef"}]""")]
    public void A_bad_manifest_is_none(string text)
    {
        Begin();
        Assert.Null(AssetManifest.From(AssetBundle.FromBytes(Zip(("manifest.json", text)))!));
        Assert.Single(Said);
    }
}
