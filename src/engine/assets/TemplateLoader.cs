/*
 * Turns a template's JSON into a tree of nodes and scripts. Load starts a loader for the outermost
 * file; Build makes the root, fills it and what is below it in the order of the file, then runs
 * the lookups that were put off, and last looks for gaps. A "use" starts another loader for the
 * used file, which finishes its own tree before the outer one changes it. Each loader has its own
 * file, root and lists, so lines and "@" paths belong to the file they were written in.
 */
using System.Numerics;
using System.Reflection;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>
/// Builds template objects from their files. In a strict run the first fault throws; else each fault is a warning
/// and the rest of the template comes up.
/// </summary>
internal sealed class TemplateLoader
{
    /// <summary>
    /// The outermost loader has uses 0, so a file that uses itself is built down to uses 16, where
    /// the next "use" becomes a fault. Without the limit the recursion would not end.
    /// </summary>
    private const int DeepestUse = 16;

    [SameInEveryRun] private static readonly string[] properties = ["name", "use", "active", "layer", "tag", "pos", "rot", "scale", "components", "children"];

    private readonly AssetLibrary library;
    private readonly TemplateFile file;
    private readonly int uses;
    private readonly List<Action> references = [];
    /// <summary>
    /// Remembers where in this file a script was written, so that FindGaps can name the line. A
    /// script that only a nested template wrote is not in it.
    /// </summary>
    private readonly List<(Script Script, JsonElement Json)> written = [];
    private Node root = null!;

    private TemplateLoader(AssetLibrary library, TemplateFile file, int uses)
    {
        this.library = library;
        this.file = file;
        this.uses = uses;
    }

    public static Node? Load(AssetLibrary library, string path) => library.Load<TemplateFile>(path) is { } file ? new TemplateLoader(library, file, 0).Build() : null;

    private Node Build()
    {
        root = Make(file.Root, Path.GetFileNameWithoutExtension(file.Name));
        Fill(root, file.Root);
        // They may point to what stands further down, so they are looked up last.
        foreach (var reference in references) reference();
        // Whoever uses this template may still fill it.
        if (uses == 0) FindGaps(root);
        return root;
    }

    private void FindGaps(Node node)
    {
        foreach (var script in node.Scripts)
        {
            foreach (var gap in Fields.FindGaps(script))
            {
                // For a script that this file did not write, Find gives an empty pair whose Script
                // is null. The fault then names the line of this file's root, since LineOf can
                // only place JSON from this file's own text.
                var own = written.Find(one => one.Script == script);
                Fault(own.Script is null ? file.Root : own.Json, PlaceOf(script, gap.Name), gap.Child is { } child ? $"there is no {gap.Type.Name} at \"{child.Path}\"" : "it needs a value");
            }
        }

        foreach (var child in node.Children) FindGaps(child);
    }

    // ---- objects

    private Node Make(JsonElement json, string? name)
    {
        // In play Fault returns, so an empty node takes the place of the value, and Fill later
        // passes over it.
        if (json.ValueKind != JsonValueKind.Object)
        {
            Fault(json, name ?? "", "an object is written in braces");
            return new Node(name ?? "", isTemplate: true);
        }

        // A written name wins over the one handed in. One that is no text is passed over here and
        // becomes a fault in Fill.
        if (json.TryGetProperty("name", out var own) && own.ValueKind == JsonValueKind.String) name = own.GetString();
        if (!json.TryGetProperty("use", out var use)) return new Node(name ?? "object", isTemplate: true);

        var nested = BuildUsed(use, name ?? "object");
        // Without a name from here the used template's root keeps its own. {"name": "Gate", "use":
        // "door"} gives a node called Gate.
        nested.Name = name ?? nested.Name;
        return nested;
    }

    /// <summary>
    /// A "use" that fails still yields an empty node in play, so that the properties beside it have
    /// something to fill.
    /// </summary>
    private Node BuildUsed(JsonElement use, string name)
    {
        var path = use.ValueKind == JsonValueKind.String ? use.GetString()! : "";
        if (uses == DeepestUse) Fault(use, name, "templates use each other in a circle");
        else if (library.Need<TemplateFile>(path) is { } used) return new TemplateLoader(library, used, uses + 1).Build();
        else Fault(use, name, $"there is no template {path}{library.Near(path)}");

        return new Node(name, isTemplate: true);
    }

    /// <summary>
    /// Sets only what is written, so the values of a nested template stay where this file is
    /// silent. A FormatException costs just the property it arose in; the TemplateException of a
    /// strict run is not caught here and ends the load.
    /// </summary>
    private void Fill(Node node, JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.Object) return;

        foreach (var property in json.EnumerateObject())
        {
            var value = property.Value;
            try
            {
                switch (property.Name)
                {
                    // Make or FillChildren has already used the name; this only checks that it is
                    // a text.
                    case "name": WrittenValues.Text(value); break;
                    case "use": break;
                    case "active": node.SetOwnFlag(Read<bool>(value)); break;
                    case "layer": node.Layer = Read<int>(value); break;
                    case "tag": node.Tag = WrittenValues.Text(value); break;
                    case "pos": node.Position = WrittenValues.Vector(value, 0); break;
                    // A single number turns about z: 30 becomes (0, 0, 30), while [10, 20] becomes
                    // (10, 20, 0).
                    case "rot": node.Euler = value.ValueKind == JsonValueKind.Number ? new Vector3(0, 0, value.GetSingle()) : WrittenValues.Vector(value, 0); break;
                    // 2 becomes (2, 2, 2), while [2, 3] becomes (2, 3, 1): a z left out must not
                    // flatten the object to 0.
                    case "scale": node.Scale = value.ValueKind == JsonValueKind.Number ? new Vector3(value.GetSingle()) : WrittenValues.Vector(value, 1); break;
                    case "components": FillComponents(node, value); break;
                    case "children": FillChildren(node, value); break;
                    default: Fault(value, node.Path, $"an object has no \"{property.Name}\"{Spelling.Near(property.Name, properties)}"); break;
                }
            }
            catch (FormatException error)
            {
                Fault(value, $"{node.Path}.{property.Name}", error.Message);
            }
        }
    }

    private void FillChildren(Node node, JsonElement list)
    {
        // What a nested template brought is changed by name; everything else is new, also a second one of the same name.
        var brought = node.Children.ToList();
        foreach (var json in Items(list))
        {
            var name = json.ValueKind == JsonValueKind.Object && json.TryGetProperty("name", out var own) && own.ValueKind == JsonValueKind.String ? own.GetString() : null;
            var child = name is null ? null : brought.Find(one => one.Name == name);
            if (child is null)
            {
                child = Make(json, name);
                node.Adopt(child);
            }
            else
            {
                // Taken off the list so that it is matched only once. With one "Lamp" brought and
                // two written, the first changes it and the second is made new.
                brought.Remove(child);
                // In play the "use" is then ignored, and the other properties are still applied to
                // the child.
                if (json.TryGetProperty("use", out var use)) Fault(use, child.Path, "it comes from the nested template and can be changed, but not replaced");
            }

            Fill(child, json);
        }
    }

    // ---- components

    private void FillComponents(Node node, JsonElement list)
    {
        // What a nested template brought is changed; one more of a kind is added.
        var brought = node.Scripts.ToList();
        foreach (var json in Items(list))
        {
            if (json.ValueKind != JsonValueKind.Object || !json.TryGetProperty("type", out var name) || name.ValueKind != JsonValueKind.String)
            {
                Fault(json, node.Path, "a component is written in braces and has a \"type\"");
                continue;
            }

            if (Types.Find(name.GetString()!) is not { } type || !typeof(Script).IsAssignableFrom(type))
            {
                Fault(name, node.Path, $"there is no component class {name.GetString()}{Spelling.Near(name.GetString()!, Types.Names)}");
                continue;
            }

            // The class must be exactly the same; a derived one counts as another kind. Of several
            // alike, the first not yet taken is changed, so their order in the list matters.
            var script = brought.Find(one => one.GetType() == type);
            // Attached before its fields are filled, because PlaceOf goes through script.Node to
            // word a fault.
            if (script is null) node.AddTemplateScript(script = (Script)Activator.CreateInstance(type, nonPublic: true)!);
            else brought.Remove(script);

            FillFields(script, json);
            written.Add((script, json));
            // Plain fields are set by now, but references and signals from this file still wait
            // for the end of Build, so FindFault can't judge by them.
            if (script is IChecked whole && whole.FindFault() is { } fault) Fault(json, PlaceOf(script), fault);
        }
    }

    private void FillFields(Script script, JsonElement json)
    {
        var fields = Fields.Of(script.GetType());
        foreach (var property in json.EnumerateObject())
        {
            if (property.Name == "type") continue;

            if (!fields.TryGetValue(property.Name, out var field))
            {
                Fault(property.Value, PlaceOf(script, property.Name), $"there is no such property{Spelling.Near(property.Name, fields.Keys)}");
                continue;
            }

            if (field.IsSignal) references.Add(() => Try(script, field, property.Value, Bind));
            else if (Field.Refers(WrittenValues.ElementOf(field.Type) ?? field.Type)) references.Add(() => Try(script, field, property.Value, Refer));
            else Try(script, field, property.Value, Set);
        }
    }

    /// <summary>
    /// A TemplateException passes through, so a strict run ends with the fault as first worded, not
    /// wrapped in a second file and line.
    /// </summary>
    private void Try(Script script, Field field, JsonElement json, Action<Script, Field, JsonElement> fill)
    {
        try
        {
            fill(script, field, json);
        }
        catch (Exception error) when (error is not TemplateException)
        {
            // A property's own objection comes wrapped.
            Fault(json, PlaceOf(script, field.Name), (error is TargetInvocationException { InnerException: { } inner } ? inner : error).Message);
        }
    }

    private void Set(Script script, Field field, JsonElement json) => field.Set(script, WrittenValues.Read(field.Type, json, library));

    // ---- references

    private void Refer(Script script, Field field, JsonElement json)
    {
        if (WrittenValues.ElementOf(field.Type) is not { } element) field.Set(script, Target(field.Type, json));
        else if (json.ValueKind != JsonValueKind.Array) throw WrittenValues.Not("a list", json);
        else field.Set(script, WrittenValues.ToList(field.Type, element, json.EnumerateArray().Select(one => Target(element, one))));
    }

    private object? Target(Type type, JsonElement json)
    {
        // A written null is allowed and clears what a nested template had set.
        if (json.ValueKind == JsonValueKind.Null) return null;
        if (json.ValueKind != JsonValueKind.String || json.GetString() is not ['@', .. var path]) throw WrittenValues.Not("a reference: write \"@path\"", json);

        var node = Find(path);
        if (type == typeof(Node)) return node;

        return node.Get(type) ?? throw new FormatException($"\"{path}\" has no {type.Name}");
    }

    private void Bind(Script script, Field field, JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.String || json.GetString()!.TrimStart('@').Split(':') is not [var path, var method]) throw WrittenValues.Not("a method: write \"@path:Method\"", json);

        var target = Find(path);
        // The binding holds the node and the method's name, not a script, so it is enough that one
        // script there has the method.
        if (!target.Scripts.Any(one => Methods.Has(one.GetType(), method)))
            throw new FormatException($"no script at \"{path}\" has a method {method}{Spelling.Near(method, target.Scripts.SelectMany(one => Methods.Names(one.GetType())))}");

        ((SignalBase)field.Get(script)!).Bind(new Binding(target, method));
    }

    /// <summary>
    /// Paths start at the root of this loader's file. A nested template can't point to objects of
    /// the template that uses it, but the outer one can point into the nested.
    /// </summary>
    private Node Find(string path) => root.Child(path) ?? throw new FormatException($"there is no object \"{path}\" below {root.Name}{Spelling.Near(path, PathsBelow(root, ""))}");

    /// <summary>
    /// Puts a child ahead of what is below it, as in "Door", "Door/Handle". Only a failed lookup
    /// walks the tree for this.
    /// </summary>
    private static IEnumerable<string> PathsBelow(Node node, string above) =>
        node.Children.SelectMany(child => PathsBelow(child, $"{above}{child.Name}/").Prepend(above + child.Name));

    // ---- small things

    private T Read<T>(JsonElement json) where T : struct => (T)WrittenValues.Read(typeof(T), json, library)!;

    /// <summary>
    /// The exception reaches Fill, which reports it under "components" or "children" and goes on
    /// with the next property.
    /// </summary>
    private static JsonElement.ArrayEnumerator Items(JsonElement list) => list.ValueKind == JsonValueKind.Array ? list.EnumerateArray() : throw WrittenValues.Not("a list", list);

    private static string PlaceOf(Script script, string? property = null) => $"{script.Node.Path}[{script.GetType().Name}]{(property is null ? "" : "." + property)}";

    /// <summary>
    /// Returns in play, so callers must go on with something usable. The JSON must come from this
    /// loader's file, or the line would be wrong.
    /// </summary>
    private void Fault(JsonElement json, string place, string what) => TemplateException.Report($"{file.Name}, line {file.LineOf(json)}, {place}: {Spelling.Sentence(what)}");
}
