using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>A template is written wrongly. Says in which file and line, on which object, and what is wrong.</summary>
public sealed class TemplateException(string message) : Exception(message);

/// <summary>
/// Builds template objects from their files. In a strict run the first fault throws; else each fault is a warning
/// and the rest of the template comes up.
/// </summary>
internal sealed class TemplateLoader
{
    private const int DeepestUse = 16;

    [SameInEveryRun]
    public static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly AssetLibrary library;
    private readonly string file;
    private readonly byte[] text;
    private readonly int uses;
    private readonly List<Action> references = [];
    private Node root = null!;

    private TemplateLoader(AssetLibrary library, string file, byte[] text, int uses)
    {
        this.library = library;
        this.file = file;
        this.text = text;
        this.uses = uses;
    }

    public static Node? Load(AssetLibrary library, string path) => Load(library, path, 0);

    private static Node? Load(AssetLibrary library, string path, int uses)
    {
        if (library.Files.Find(path, AssetFiles.Texts) is not { } file) return null;

        var text = library.Files.Read(file);
        var loader = new TemplateLoader(library, file, text, uses);
        JsonDocument json;
        try
        {
            json = JsonDocument.Parse(text, Lenient);
        }
        catch (JsonException error)
        {
            Report(new TemplateException($"{file}, line {error.LineNumber + 1}: {error.Message}"));
            return null;
        }

        var name = Path.GetFileNameWithoutExtension(file);
        return loader.BuildRoot(json.RootElement, name);
    }

    private Node BuildRoot(JsonElement json, string name)
    {
        root = Make(json, name);
        // A nested template's root is the root of what is written here, too.
        Fill(root, json);
        foreach (var reference in references) reference();
        return root;
    }

    private Node Make(JsonElement json, string name)
    {
        if (json.ValueKind != JsonValueKind.Object)
        {
            Fault(json, name, "an object is written in braces");
            return new Node(name, isTemplate: true);
        }

        if (json.TryGetProperty("name", out var own)) name = own.GetString() ?? name;
        if (!json.TryGetProperty("use", out var use)) return new Node(name, isTemplate: true);

        var nested = uses < DeepestUse ? Load(library, use.GetString()!, uses + 1) : null;
        if (nested is null) Fault(use, name, uses < DeepestUse ? $"there is no template {use.GetString()}" : "templates use each other in a circle");
        nested ??= new Node(name, isTemplate: true);
        nested.Name = name;
        return nested;
    }

    private void Fill(Node node, JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.Object) return;

        foreach (var property in json.EnumerateObject())
        {
            try
            {
                switch (property.Name)
                {
                    case "name" or "use": break;
                    case "active": node.SetOwnFlag(property.Value.GetBoolean()); break;
                    case "layer": node.Layer = property.Value.GetInt32(); break;
                    case "tag": node.Tag = property.Value.GetString(); break;
                    case "pos": node.Position = Vector(property.Value, 0); break;
                    case "rot": node.Euler = property.Value.ValueKind == JsonValueKind.Number ? new Vector3(0, 0, property.Value.GetSingle()) : Vector(property.Value, 0); break;
                    case "scale": node.Scale = property.Value.ValueKind == JsonValueKind.Number ? new Vector3(property.Value.GetSingle()) : Vector(property.Value, 1); break;
                    case "components": FillComponents(node, property.Value); break;
                    case "children": FillChildren(node, property.Value); break;
                    default: Fault(property.Value, node.Path, $"an object has no \"{property.Name}\""); break;
                }
            }
            catch (Exception error) when (error is InvalidOperationException or FormatException)
            {
                Fault(property.Value, $"{node.Path}.{property.Name}", error.Message);
            }
        }
    }

    private void FillComponents(Node node, JsonElement list)
    {
        var met = new Dictionary<Type, int>();
        foreach (var json in list.EnumerateArray())
        {
            if (!json.TryGetProperty("type", out var name) || name.GetString() is not { } className)
            {
                Fault(json, node.Path, "a component needs a \"type\"");
                continue;
            }

            if (Types.Find(className) is not { } type || !typeof(Script).IsAssignableFrom(type))
            {
                Fault(name, node.Path, $"there is no component class {className}{Near(className, Types.Names)}");
                continue;
            }

            // What a nested template brought is changed; one more of the kind is added.
            var earlier = met.GetValueOrDefault(type);
            met[type] = earlier + 1;
            var script = node.Scripts.Where(one => one.GetType() == type).ElementAtOrDefault(earlier);
            if (script is null)
            {
                script = (Script)Activator.CreateInstance(type, nonPublic: true)!;
                node.AddTemplateScript(script);
            }

            FillFields(node, script, json);
        }
    }

    private void FillFields(Node node, Script script, JsonElement json)
    {
        var fields = Fields.Of(script.GetType());
        foreach (var property in json.EnumerateObject())
        {
            if (property.Name == "type") continue;

            var place = $"{node.Path}[{script.GetType().Name}].{property.Name}";
            if (!fields.TryGetValue(property.Name, out var field))
            {
                Fault(property.Value, place, $"there is no such property{Near(property.Name, fields.Keys)}");
                continue;
            }

            try
            {
                if (field.IsSignal) Bind((SignalBase)field.Get(script)!, property.Value, place);
                else if (IsObject(ElementOf(field.Type) ?? field.Type) && NeedsLater(property.Value)) Later(script, field, property.Value, place);
                else field.Set(script, Read(field.Type, property.Value, place));
            }
            catch (Exception error) when (error is InvalidOperationException or FormatException or JsonException or ArgumentException or InvalidCastException)
            {
                Fault(property.Value, place, error.Message);
            }
        }
    }

    private void FillChildren(Node node, JsonElement list)
    {
        foreach (var json in list.EnumerateArray())
        {
            var name = json.ValueKind == JsonValueKind.Object && json.TryGetProperty("name", out var own) ? own.GetString() : null;
            var child = name is null ? null : node.Children.FirstOrDefault(one => one.Name == name);
            if (child is null)
            {
                child = Make(json, name ?? "object");
                node.Adopt(child);
            }

            Fill(child, json);
        }
    }

    // ---- references: they may point to what is still to come, so they are looked up at the end

    // In plain texts "@" is a letter like others.
    private static bool IsObject(Type type) => type == typeof(Node) || type.IsInterface || typeof(Script).IsAssignableFrom(type);

    private static bool NeedsLater(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.String => IsReference(json),
        JsonValueKind.Array => json.GetArrayLength() > 0 && IsReference(json[0]),
        _ => false,
    };

    private static bool IsReference(JsonElement json) => json.ValueKind == JsonValueKind.String && json.GetString()!.StartsWith('@');

    private void Later(Script script, Field field, JsonElement json, string place) => references.Add(() =>
    {
        if (json.ValueKind == JsonValueKind.String)
        {
            if (Target(field.Type, json, place) is { } target) field.Set(script, target);
            return;
        }

        var element = ElementOf(field.Type) ?? throw new FormatException("only a list takes several references");
        field.Set(script, ToList(field.Type, element, json.EnumerateArray().Select(one => IsReference(one) ? Target(element, one, place) : null)));
    });

    private object? Target(Type type, JsonElement json, string place)
    {
        var path = json.GetString()![1..];
        var node = root.Child(path);
        if (node is null)
        {
            Fault(json, place, $"there is no object \"{path}\" below {root.Name}");
            return null;
        }

        if (type == typeof(Node)) return node;
        if (node.Get(type) is { } script) return script;

        Fault(json, place, $"{path} has no {type.Name}");
        return null;
    }

    private void Bind(SignalBase signal, JsonElement json, string place)
    {
        var parts = json.GetString()?.TrimStart('@').Split(':');
        if (parts is not [var path, var method])
        {
            Fault(json, place, "a method is written \"@path:Method\"");
            return;
        }

        references.Add(() =>
        {
            if (root.Child(path) is not { } target) Fault(json, place, $"there is no object \"{path}\" below {root.Name}");
            else if (!target.Scripts.Any(script => Methods.Has(script.GetType(), method))) Fault(json, place, $"no script at \"{path}\" has a method {method}");
            else signal.Bind(new Binding(target, method));
        });
    }

    // ---- plain values

    private object? Read(Type type, JsonElement json, string place)
    {
        if (json.ValueKind == JsonValueKind.Null) return null;

        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return json.GetString();
        if (type == typeof(bool)) return json.GetBoolean();
        if (type == typeof(int)) return json.GetInt32();
        if (type == typeof(float)) return json.GetSingle();
        if (type == typeof(Vector2)) return json.ValueKind == JsonValueKind.Number ? new Vector2(json.GetSingle()) : new Vector2(json[0].GetSingle(), json[1].GetSingle());
        if (type == typeof(Vector3)) return Vector(json, 0);
        if (type == typeof(Vector4)) return new Vector4(json[0].GetSingle(), json[1].GetSingle(), json[2].GetSingle(), json[3].GetSingle());
        if (type == typeof(Color)) return Color.Parse(json.GetString()!);
        if (type.IsEnum) return ReadEnum(type, json);
        if (AssetLibrary.HasKind(type)) return ReadAsset(type, json, place);
        if (Written(type) is { } read) return read.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [json], null);
        if (ElementOf(type) is { } element) return ToList(type, element, json.EnumerateArray().Select(one => Read(element, one, place)));

        throw new FormatException($"a {type.Name} can't be written in a template");
    }

    private static object ReadEnum(Type type, JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Number) return Enum.ToObject(type, json.GetInt32());
        if (Enum.TryParse(type, json.GetString(), ignoreCase: true, out var value)) return value;

        throw new FormatException($"\"{json.GetString()}\" is none of {string.Join(", ", Enum.GetNames(type))}");
    }

    private object? ReadAsset(Type type, JsonElement json, string place)
    {
        var path = json.GetString();
        if (string.IsNullOrEmpty(path)) return null;
        if (library.Load(type, path) is { } asset) return asset;

        Fault(json, place, $"there is no {type.Name.ToLowerInvariant()} at {path}");
        return null;
    }

    private static MethodInfo? Written(Type type) =>
        Array.Exists(type.GetInterfaces(), one => one.IsGenericType && one.GetGenericTypeDefinition() == typeof(IWritten<>))
            ? type.GetMethod("Read", [typeof(JsonElement)])
            : null;

    private static Type? ElementOf(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    private static object ToList(Type type, Type element, IEnumerable<object?> items)
    {
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
        foreach (var item in items) list.Add(item);
        if (!type.IsArray) return list;

        var array = Array.CreateInstance(element, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    private static Vector3 Vector(JsonElement json, float rest) =>
        new(json[0].GetSingle(), json[1].GetSingle(), json.GetArrayLength() > 2 ? json[2].GetSingle() : rest);

    // ---- faults

    private void Fault(JsonElement json, string place, string what) => Report(new TemplateException($"{file}, line {LineOf(json)}, {place}: {what}."));

    private static void Report(TemplateException fault)
    {
        if (Runtime.Current.Options.Strict) throw fault;

        Log.Warning(fault.Message);
    }

    // A value's text is a piece of the file's text, so its place tells its line.
    private int LineOf(JsonElement json)
    {
        var piece = JsonMarshal.GetRawUtf8Value(json);
        if (piece.IsEmpty) return 1;

        var from = Unsafe.ByteOffset(ref MemoryMarshal.GetArrayDataReference(text), ref MemoryMarshal.GetReference(piece));
        return from < 0 || from > text.Length ? 1 : text.AsSpan(0, (int)from).Count((byte)'\n') + 1;
    }

    private static string Near(string wrong, IEnumerable<string> right)
    {
        var best = right.Select(name => (Name: name, Distance: Distance(wrong.ToLowerInvariant(), name.ToLowerInvariant()))).OrderBy(one => one.Distance).FirstOrDefault();
        return best.Name is not null && best.Distance <= 2 + (wrong.Length / 6) ? string.Create(CultureInfo.InvariantCulture, $"; is {best.Name} meant?") : "";
    }

    private static int Distance(string a, string b)
    {
        var row = new int[b.Length + 1];
        for (var j = 0; j <= b.Length; j++) row[j] = j;
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var next = Math.Min(Math.Min(row[j], row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1));
                corner = row[j];
                row[j] = next;
            }
        }

        return row[b.Length];
    }
}
