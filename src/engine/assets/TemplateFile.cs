using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>The text of a template, taken apart once however many templates use it.</summary>
internal sealed class TemplateFile
{
    [SameInEveryRun]
    public static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    private readonly byte[] text;

    private TemplateFile(string name, byte[] text, JsonElement root)
    {
        Name = name;
        this.text = text;
        Root = root;
    }

    /// <summary>Path with ending.</summary>
    public string Name { get; }

    public JsonElement Root { get; }

    public static TemplateFile? Load(AssetLibrary library, string path)
    {
        if (library.Files.Find(path, AssetFiles.Texts) is not { } name) return null;

        var text = library.Files.Read(name);
        try
        {
            return new TemplateFile(name, text, JsonDocument.Parse(text, Lenient).RootElement);
        }
        catch (JsonException error)
        {
            TemplateException.Report($"{name}, line {error.LineNumber + 1}: {error.Message}");
            return null;
        }
    }

    /// <summary>The line in which a value stands. The value's text is a piece of the file's text, so its place tells.</summary>
    public int LineOf(JsonElement json)
    {
        var piece = JsonMarshal.GetRawUtf8Value(json);
        if (piece.IsEmpty) return 1;

        var from = Unsafe.ByteOffset(ref MemoryMarshal.GetArrayDataReference(text), ref MemoryMarshal.GetReference(piece));
        return from < 0 || from > text.Length ? 1 : text.AsSpan(0, (int)from).Count((byte)'\n') + 1;
    }
}

/// <summary>A template is written wrongly. Says in which file and line, on which object, and what is wrong.</summary>
public sealed class TemplateException(string message) : Exception(message)
{
    /// <summary>A strict run ends here. In play it is a warning, and the rest of the template comes up.</summary>
    internal static void Report(string fault)
    {
        if (Runtime.Current.Options.Strict) throw new TemplateException(fault);

        Log.Warning(fault);
    }
}
