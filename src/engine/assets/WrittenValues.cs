using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;
using System.Text.Json;

namespace Orvane.Engine;

/// <summary>
/// A value that templates write in a form of its own. Where a component's property has such a type, or a list of it,
/// the template's piece of JSON is handed over here.
/// </summary>
public interface IWritten<TSelf> where TSelf : IWritten<TSelf>
{
    /// <exception cref="FormatException">It is written wrongly. Whoever reads the template adds file, object and property.</exception>
    static abstract TSelf Read(JsonElement json);
}

/// <summary>A component of which only several properties together tell whether they are right.</summary>
internal interface IChecked
{
    /// <returns>What is wrong; none when all is well.</returns>
    string? FindFault();
}

/// <summary>Reads the plain values of templates: numbers, texts, colours, vectors, enums, lists, assets by path.</summary>
internal static class WrittenValues
{
    [SameInEveryRun] private static readonly ConcurrentDictionary<Type, MethodInvoker?> readers = new();

    /// <exception cref="FormatException">It is no such value. The message says what was expected.</exception>
    public static object? Read(Type type, JsonElement json, AssetLibrary library)
    {
        if (json.ValueKind == JsonValueKind.Null) return null;

        type = Nullable.GetUnderlyingType(type) ?? type;
        var isNumber = json.ValueKind == JsonValueKind.Number;
        if (type == typeof(string)) return Text(json);
        if (type == typeof(bool)) return json.ValueKind is JsonValueKind.True or JsonValueKind.False ? json.GetBoolean() : throw Not("true or false", json);
        if (type == typeof(int)) return isNumber && json.TryGetInt32(out var whole) ? whole : throw Not("a whole number", json);
        if (type == typeof(float)) return Number(json);
        if (type == typeof(double)) return isNumber ? json.GetDouble() : throw Not("a number", json);
        if (type == typeof(long)) return isNumber && json.TryGetInt64(out var large) ? large : throw Not("a whole number", json);
        if (type == typeof(Vector2)) return isNumber ? new Vector2(json.GetSingle()) : new Vector2(Numbers(json, 2, 3));
        if (type == typeof(Vector3)) return Vector(json, 0);
        if (type == typeof(Vector4)) return new Vector4(Numbers(json, 4, 4));
        if (type == typeof(Color)) return Color.Parse(Text(json));
        if (type.IsEnum) return ReadEnum(type, json);
        if (AssetLibrary.HasKind(type)) return ReadAsset(type, json, library);
        if (ReaderOf(type) is { } reader) return reader.Invoke(null, json);
        if (ElementOf(type) is { } element)
            return json.ValueKind == JsonValueKind.Array ? ToList(type, element, json.EnumerateArray().Select(one => Read(element, one, library))) : throw Not("a list", json);

        throw new FormatException($"a {type.Name} can't be written in a template");
    }

    /// <summary>Two or three numbers.</summary>
    public static Vector3 Vector(JsonElement json, float rest)
    {
        var parts = Numbers(json, 2, 3);
        return new Vector3(parts[0], parts[1], parts.Length > 2 ? parts[2] : rest);
    }

    public static float Number(JsonElement json) => json.ValueKind == JsonValueKind.Number ? json.GetSingle() : throw Not("a number", json);

    public static string Text(JsonElement json) => json.ValueKind == JsonValueKind.String ? json.GetString()! : throw Not("a text", json);

    /// <summary>What a list of that type holds; none when it is no list.</summary>
    public static Type? ElementOf(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    public static object ToList(Type type, Type element, IEnumerable<object?> items)
    {
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
        foreach (var item in items) list.Add(item);
        if (!type.IsArray) return list;

        var array = Array.CreateInstance(element, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    public static FormatException Not(string wanted, JsonElement json)
    {
        var text = json.GetRawText();
        return new FormatException($"{(text.Length > 40 ? text[..40] + "…" : text)} is not {wanted}");
    }

    private static float[] Numbers(JsonElement json, int least, int most)
    {
        if (json.ValueKind != JsonValueKind.Array || json.GetArrayLength() < least || json.GetArrayLength() > most)
            throw Not(least == most ? $"a list of {least} numbers" : $"a list of {least} or {most} numbers", json);

        var numbers = new float[json.GetArrayLength()];
        for (var i = 0; i < numbers.Length; i++) numbers[i] = Number(json[i]);
        return numbers;
    }

    private static object ReadEnum(Type type, JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Number) return Enum.ToObject(type, json.GetInt32());
        if (Enum.TryParse(type, Text(json), ignoreCase: true, out var value)) return value;

        throw new FormatException($"\"{json.GetString()}\" is none of {string.Join(", ", Enum.GetNames(type))}");
    }

    private static object? ReadAsset(Type type, JsonElement json, AssetLibrary library)
    {
        var path = Text(json);
        return path.Length == 0 ? null : library.Need(type, path) ?? throw new FormatException($"there is no {AssetLibrary.NameOf(type)} at {path}{library.Near(path)}");
    }

    private static MethodInvoker? ReaderOf(Type type) => readers.GetOrAdd(type, static type =>
        Array.Exists(type.GetInterfaces(), one => one.IsGenericType && one.GetGenericTypeDefinition() == typeof(IWritten<>))
            ? MethodInvoker.Create(type.GetMethod("Read", [typeof(JsonElement)])!)
            : null);
}
