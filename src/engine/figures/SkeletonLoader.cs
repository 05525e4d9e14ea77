/*
 * Reads the JSON text of a figure in two passes: ReadTree puts one tree together from a file and
 * what it uses, then Build turns that tree into bones, slots, skins and animations. Load makes a
 * new loader for each figure, so the colours, the detail and the table of pictures are shared only
 * within one figure. Build sets colours and detail before it asks for a picture, because PictureOf
 * hands both to the library. Names of bones and slots become indices only after merging, since a
 * merge may insert or remove entries.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvane.Engine;

/// <summary>Reads figures from their files, and builds one on another where a file says "use".</summary>
internal sealed class SkeletonLoader
{
    private const string Root = "animation/";
    private const int DeepestUse = 8;

    private readonly AssetLibrary library;
    /// <summary>
    /// By completed path, with the part after '#'. A picture that several slots, skins or keys name
    /// is fetched once.
    /// </summary>
    private readonly Dictionary<string, Picture?> pictures = [];
    private PictureColors? colors;
    private float detail;

    private SkeletonLoader(AssetLibrary library) => this.library = library;

    /// <summary>
    /// Null means either that no such file was found or that its content was faulty; only the
    /// second leaves a warning, or throws when the run is strict. Wrong JSON types and unknown ease
    /// names arrive as the framework's own exceptions and are reported like the loader's.
    /// </summary>
    public static SkeletonData? Load(AssetLibrary library, string path)
    {
        if (library.Files.Find(path, AssetFiles.Texts) is not { } file) return null;

        try
        {
            return new SkeletonLoader(library).Build(Path.GetFileNameWithoutExtension(file), ReadTree(library, path, 0));
        }
        catch (Exception error) when (error is JsonException or FormatException or InvalidOperationException or KeyNotFoundException or ArgumentException)
        {
            var fault = new TemplateException($"{file}: {error.Message}");
            if (Runtime.Current.Options.Strict) throw fault;

            Log.Warning(fault.Message);
            return null;
        }
    }

    // ---- files that build on others

    private static JsonObject ReadTree(AssetLibrary library, string path, int uses)
    {
        // The first file counts as 0, so a chain of nine files passes and a tenth throws, circle
        // or not.
        if (uses > DeepestUse) throw new FormatException("figures use each other in a circle");

        var text = library.Need<string>(path) ?? throw new FormatException($"there is no figure {path}");
        var tree = JsonNode.Parse(text, null, TemplateFile.Lenient)!.AsObject();
        var folder = path[..(path.LastIndexOf('/') + 1)];
        // The loop runs over a copy because it writes to the tree. Values are cloned because a
        // JSON node that has a parent cannot be given another.
        foreach (var (key, value) in tree.ToArray()) tree[key] = Absolute(key, value?.DeepClone(), folder);
        // The name of a colour file gives way to its table before the merge, so that a figure can
        // change single colours of the one it uses.
        if (tree["colors"] is JsonValue shared) tree["colors"] = ReadColors(library, Root + shared.GetValue<string>());
        if (tree["use"] is not JsonValue use) return tree;

        // The used file is completed first, with all that it uses itself; this file is then laid
        // over it and wins.
        var below = ReadTree(library, Root + use.GetValue<string>(), uses + 1);
        Merge(below, tree);
        return below;
    }

    private static JsonObject ReadColors(AssetLibrary library, string path) =>
        JsonNode.Parse(library.Need<string>(path) ?? throw new FormatException($"there are no colours {path}"), null, TemplateFile.Lenient)!.AsObject();

    // A picture's name is meant beside the file it is written in, so it is completed before files are put together.
    private static JsonNode? Absolute(string key, JsonNode? node, string folder)
    {
        switch (node)
        {
            case JsonObject child:
                // The key passed down tells what a text means. In "skins": {"red": {"hat": "h"}}
                // the skin's object gets the key "skin", and "h" under it gets "picture", though
                // its own key is a slot's name.
                foreach (var (name, value) in child.ToArray())
                    child[name] = Absolute(key == "skins" ? "skin" : key == "skin" ? "picture" : name, value?.DeepClone(), folder);
                return child;
            case JsonArray list:
                for (var i = 0; i < list.Count; i++) list[i] = Absolute(key, list[i]?.DeepClone(), folder);
                return list;
            case JsonValue value when key == "picture" && value.GetValue<string>() is { Length: > 0 } picture:
                // Only the part before '#' decides: "a/b#c" starts at the root, while "b#c/d"
                // stays in the file's folder. Empty names never come here and stay empty.
                return picture.Split('#')[0].Contains('/') ? Root + picture : folder + picture;
            default:
                return node;
        }
    }

    private static void Merge(JsonObject into, JsonObject from)
    {
        foreach (var (key, value) in from.ToArray())
        {
            // Objects merge key by key, and lists merge by name if each new item has one. Anything
            // else, such as a point or a list of timed keys, is replaced whole. An empty new list
            // changes nothing, but null replaces the old value.
            if (into[key] is JsonObject old && value is JsonObject change) Merge(old, change);
            else if (into[key] is JsonArray list && value is JsonArray more && more.All(item => item is JsonObject one && one["name"] is not null)) MergeByName(list, more);
            else into[key] = value?.DeepClone();
        }
    }

    private static void MergeByName(JsonArray into, JsonArray from)
    {
        foreach (var item in from)
        {
            var change = item!.AsObject();
            // Changes apply in turn, so "after" can name an item added just before. Two new items
            // after the same one end up reversed: b after a, then c after a, gives a, c, b. An
            // item already there keeps its place.
            var at = IndexOf(into, change["name"]!.GetValue<string>());
            if (at >= 0 && change["remove"]?.GetValue<bool>() == true) into.RemoveAt(at);
            else if (at >= 0) Merge(into[at]!.AsObject(), change);
            else if (change["after"] is { } after && IndexOf(into, after.GetValue<string>()) is var place and >= 0) into.Insert(place + 1, change.DeepClone());
            else into.Add(change.DeepClone());
        }
    }

    private static int IndexOf(JsonArray list, string name)
    {
        for (var i = 0; i < list.Count; i++)
            if (list[i]?["name"]?.GetValue<string>() == name) return i;

        return -1;
    }

    // ---- the figure

    private SkeletonData Build(string name, JsonObject tree)
    {
        if (tree["colors"] is JsonObject table && table.Count > 0)
        {
            colors = new PictureColors(table.ToDictionary(
                entry => entry.Key,
                entry => entry.Value is JsonArray stops ? [.. stops.Select(stop => stop!.GetValue<string>())] : new[] { entry.Value!.GetValue<string>() }));
        }

        detail = Number(tree, "detail", 1);
        var origin = Point(tree["origin"]);
        var boneList = tree["bones"]?.AsArray() ?? [];
        var boneNames = boneList.Select(bone => bone!["name"]!.GetValue<string>()).ToList();
        // A bone without a parent gets -1. "scale" serves each axis that has no value of its own:
        // scale 2 with scaleY 3 gives (2, 3).
        var bones = boneList.Select(bone => new SkeletonBone(
            bone!["name"]!.GetValue<string>(),
            bone["parent"] is { } parent ? Known(boneNames, parent.GetValue<string>(), "bone") : -1,
            FromDrawing(Point(bone["at"]), origin),
            new BonePose
            {
                Move = new Vector2(Number(bone, "x", 0), Number(bone, "y", 0)),
                Angle = Number(bone, "rotation", 0),
                Scale = new Vector2(Number(bone, "scaleX", Number(bone, "scale", 1)), Number(bone, "scaleY", Number(bone, "scale", 1))),
            })).ToArray();
        // Parents must come first, so that a single walk through the array meets each parent
        // before its children. This also rejects a bone that is its own parent.
        for (var i = 0; i < bones.Length; i++)
            if (bones[i].Parent >= i) throw new FormatException($"the bone {bones[i].Name} stands before its parent");

        var slotList = tree["slots"]?.AsArray() ?? [];
        var slotNames = slotList.Select(slot => slot!["name"]!.GetValue<string>()).ToList();
        var slots = slotList.Select(slot => new SkeletonSlot(
            slot!["name"]!.GetValue<string>(),
            slot["bone"] is { } bone ? Known(boneNames, bone.GetValue<string>(), "bone") : -1,
            PictureOf(slot["picture"]),
            slot["blend"]?.GetValue<string>() == "additive" ? Blend.Additive : Blend.Normal)).ToArray();

        var skinTree = tree["skins"]?.AsObject() ?? [];
        if (!skinTree.ContainsKey("default")) skinTree["default"] = new JsonObject();
        // An empty or null picture is kept as null under its slot, which differs from leaving the
        // slot out.
        var skins = skinTree.ToDictionary(
            skin => skin.Key,
            skin => (skin.Value?.AsObject() ?? []).ToDictionary(shown => Known(slotNames, shown.Key, "slot"), shown => PictureOf(shown.Value)));

        return new SkeletonData
        {
            Name = name,
            Bones = bones,
            Slots = slots,
            Skins = skins,
            Origin = origin,
            Initial = tree["initial"]?.GetValue<string>() ?? "standby",
            AnimationList = [.. (tree["animations"]?.AsArray() ?? []).Select(animation => BuildAnimation(animation!.AsObject(), boneNames, slotNames))],
        };
    }

    /// <summary>
    /// In a slot's keys an empty picture name sets IsSkins, whereas a picture of null shows
    /// nothing.
    /// </summary>
    private SkeletonAnimation BuildAnimation(JsonObject tree, List<string> bones, List<string> slots) => new()
    {
        Name = tree["name"]!.GetValue<string>(),
        Length = Number(tree, "length", 1),
        BoneTracks = [.. (tree["bones"]?.AsObject() ?? []).Select(track => new BoneTrack
        {
            Bone = Known(bones, track.Key, "bone"),
            X = Keys(track.Value!, "x"),
            Y = Keys(track.Value!, "y"),
            Angle = Keys(track.Value!, "rotation"),
            ScaleX = Keys(track.Value!, "scaleX", "scale"),
            ScaleY = Keys(track.Value!, "scaleY", "scale"),
        })],
        SlotTracks = [.. (tree["slots"]?.AsObject() ?? []).Select(track => new SlotTrack
        {
            Slot = Known(slots, track.Key, "slot"),
            Pictures = [.. Named(track.Value!, "picture").Select(key =>
                (Number(key, "t", 0), key["picture"] is JsonValue text && text.GetValue<string>().Length == 0, PictureOf(key["picture"])))],
            Colors = [.. Named(track.Value!, "color").Select(key => (Number(key, "t", 0), Color.Parse(key["color"]!.GetValue<string>())))],
        })],
        Events = [.. (tree["events"]?.AsArray() ?? []).Select(one => new SkeletonEvent(Number(one!, "t", 0), one!["name"]!.GetValue<string>()))],
    };

    /// <summary>
    /// Tests for the key, not its value, so a picture of null still counts. One list can thus mix
    /// picture and colour keys.
    /// </summary>
    private static IEnumerable<JsonObject> Named(JsonNode keys, string value) => keys.AsArray().Select(key => key!.AsObject()).Where(key => key.ContainsKey(value));

    /// <summary>
    /// Keys stay in the file's order, and BoneTrack.Value needs their times ascending. The axis's
    /// own value wins over the shared one: scale 2 with scaleX 3 gives 3 for X and 2 for Y.
    /// </summary>
    private static ValueKey[]? Keys(JsonNode track, string value, string? both = null)
    {
        var keys = track.AsArray()
            .Select(key => key!.AsObject())
            .Where(key => key.ContainsKey(value) || (both is not null && key.ContainsKey(both)))
            .Select(key => new ValueKey(
                Number(key, "t", 0),
                Number(key, key.ContainsKey(value) ? value : both!, 0),
                key["ease"] is { } ease ? Enum.Parse<KeyEase>(ease.GetValue<string>(), ignoreCase: true) : KeyEase.Sine))
            .ToArray();
        // Null lets the value rest, at 1 for scales and 0 for the others.
        return keys.Length > 0 ? keys : null;
    }

    private Picture? PictureOf(JsonNode? written)
    {
        if (written?.GetValue<string>() is not { Length: > 0 } path) return null;
        if (pictures.TryGetValue(path, out var known)) return known;

        // A missing picture throws before anything is stored, so the table holds no null.
        return pictures[path] = library.Part(path, colors, detail) ?? throw new FormatException($"there is no picture {path}");
    }

    /// <summary>
    /// Of equal names the first is found.
    /// </summary>
    private static int Known(List<string> names, string name, string kind) =>
        names.IndexOf(name) is var at and >= 0 ? at : throw new FormatException($"there is no {kind} {name}");

    private static Vector2 Point(JsonNode? point) => point is null ? Vector2.Zero : new Vector2(point[0]!.GetValue<float>(), point[1]!.GetValue<float>());

    /// <summary>
    /// A value of null counts as missing; one of another type throws.
    /// </summary>
    private static float Number(JsonNode node, string name, float otherwise) => node[name]?.GetValue<float>() ?? otherwise;

    /// <summary>
    /// Drawings count y downwards, figures upwards: with the origin at (100, 200), the point (130,
    /// 150) becomes (30, 50).
    /// </summary>
    private static Vector2 FromDrawing(Vector2 point, Vector2 origin) => new(point.X - origin.X, origin.Y - point.Y);
}
