using System.IO.Compression;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvane.World;

/// <summary>
/// Tells clients at the title which version of the resources is the newest, and what it brings: the bundles that the operator has published,
/// and the rules of this world, so that whoever joins reads the prices that she pays.
/// </summary>
/// <param name="folder">The world's folder, where "qvgame" holds what is published; none when the world leaves nothing behind.</param>
internal sealed class Updates(string? folder, string channel, Content rules)
{
    private const string VersionFile = "version.txt";
    private const string FolderOfVersion = "Android_";
    private const string Packed = ".zip";

    private readonly Lock gate = new();
    private readonly string? countFile = folder is null ? null : Path.Combine(folder, "update.txt");
    private (int Number, string Content)? last;

    /// <summary>The newest version. It grows whenever another one is handed out, also when that is an old one again.</summary>
    public int Number
    {
        get
        {
            var (published, tested) = Versions;
            if (rules.Bundles.Count == 0) return published;

            var list = Published(ListOf(published)) is { } file ? File.ReadAllBytes(file) : [];
            var content = Digest.MD5([.. list, .. BitConverter.GetBytes(rules.Mark)]);
            lock (gate)
            {
                last ??= ReadCount();
                if (last.Value.Content != content)
                {
                    last = (new[] { last.Value.Number, published, tested, RuleTexts.PackagedVersion }.Max() + 1, content);
                    KeepCount($"{last.Value.Number} {content}");
                }

                return last.Value.Number;
            }
        }
    }

    /// <summary>The versions that the operator has published: for all, and for the one who tests.</summary>
    private (int ForAll, int ForTester) Versions
    {
        get
        {
            var version = ReadVersion();
            return (Read(KeyOfVersion) ?? Read($"{channel}_res") ?? RuleTexts.PackagedVersion, Read("test_ves") ?? RuleTexts.PackagedVersion);

            int? Read(string key) => int.TryParse(version[key]?.ToString(), out var number) ? number : null;
        }
    }

    /// <summary>Clients of this age read it before the key for all.</summary>
    private string KeyOfVersion => $"{channel}_res_6";

    /// <summary>A file that is made here; none when it may be a published one.</summary>
    public byte[]? Make(string path)
    {
        if (path == VersionFile)
        {
            var version = ReadVersion();
            version["rules"] = $"{rules.Mark}";
            if (rules.Bundles.Count > 0) version[KeyOfVersion] = $"{Number}";
            return Encoding.UTF8.GetBytes(version.ToJsonString());
        }

        if (Split(path) is not var (number, name)) return null;

        var (forAll, forTester) = Versions;
        var source = number == forTester ? forTester : forAll;
        return name switch
        {
            "versionInfo.txt" => Encoding.UTF8.GetBytes(Sizes(source)),
            "Android.manifest" => RuleTexts.Bundle("manifest.json", Encoding.UTF8.GetBytes(List(source))),
            _ when name.EndsWith(Packed, StringComparison.Ordinal) => rules.Bundles.GetValueOrDefault(name[..^Packed.Length] + RuleTexts.BundleEnding),
            _ => null,
        };
    }

    /// <summary>A published file. Those of the newest version go by the number that it has here, too.</summary>
    public string? Find(string path) => Published(path) ?? (Split(path) is var (_, name) ? Published($"{FolderOfVersion}{Versions.ForAll}/{name}") : null);

    private static string ListOf(int version) => $"{FolderOfVersion}{version}/Android.manifest";

    private static (int Number, string Name)? Split(string path) =>
        path.StartsWith(FolderOfVersion, StringComparison.Ordinal) && path.IndexOf('/') is > 0 and var end && int.TryParse(path[FolderOfVersion.Length..end], out var number)
            ? (number, path[(end + 1)..])
            : null;

    private string? Published(string path)
    {
        if (folder is null) return null;

        // No part of the way may lead out: neither by name nor by a link.
        var at = new DirectoryInfo(Path.Combine(folder, "qvgame"));
        var parts = path.Split('/');
        foreach (var part in parts[..^1])
        {
            at = at.Exists ? at.GetDirectories().FirstOrDefault(one => one.Name == part && one.LinkTarget is null) : null;
            if (at is null) return null;
        }

        return at.Exists ? at.GetFiles().FirstOrDefault(one => one.Name == parts[^1] && one.LinkTarget is null)?.FullName : null;
    }

    private JsonObject ReadVersion() => JsonNode.Parse(Published(VersionFile) is { } file ? File.ReadAllText(file) : $$"""
        {"{{channel}}_code":"6","{{channel}}_res":"{{RuleTexts.PackagedVersion}}","{{channel}}_dt":"0","{{channel}}_url":"","test_user":"","test_ves":"{{RuleTexts.PackagedVersion}}","pre_load_tex":"{{ResourceServer.VersionPicture}}","act_ves_bg":"{{ResourceServer.VersionPicture}}","module_task":"true"}
        """)?.AsObject() ?? throw new JsonException($"{VersionFile} is empty.");

    private string Sizes(int source) =>
        string.Concat(rules.Bundles.Select(static bundle => $"{bundle.Key}:{bundle.Value.Length}|"))
        + (Published($"{FolderOfVersion}{source}/versionInfo.txt") is { } file ? File.ReadAllText(file) : "totalSize:0|");

    /// <summary>Published rules are left out: this world plays by its own.</summary>
    private string List(int source)
    {
        var list = new JsonArray();
        if (Published(ListOf(source)) is { } file)
        {
            using var published = ZipFile.OpenRead(file);
            using var text = published.GetEntry("manifest.json")!.Open();
            foreach (var bundle in JsonNode.Parse(text)!.AsArray())
                if (!RuleTexts.AreIn($"{bundle!["name"]}")) list.Add(bundle.DeepClone());
        }

        foreach (var (name, bundle) in rules.Bundles) list.Add(new JsonObject { ["name"] = name, ["hash"] = Digest.MD5(bundle) });
        return list.ToJsonString();
    }

    private (int Number, string Content) ReadCount() =>
        countFile is not null && File.Exists(countFile) && File.ReadAllText(countFile).Split(' ') is [var first, var content] && int.TryParse(first, out var number) ? (number, content) : default;

    private void KeepCount(string text)
    {
        if (countFile is null) return;

        try
        {
            File.WriteAllText(countFile + ".new", text);
            File.Move(countFile + ".new", countFile, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The disk is full. Clients compare the rules themselves, too.
        }
    }
}
