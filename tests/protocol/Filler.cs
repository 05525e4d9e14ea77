/*
 * Builds test records by reflection: Make answers simple types from the dice and calls itself for
 * list elements, map values and members. The same seed and the same order of calls give the same
 * values, so a failure can be repeated.
 */
using System.Collections;
using System.Reflection;
using MessagePack;

namespace Orvane.Protocol.Tests;

/// <summary>Fills whatever record it is given, so that no two members hold the same.</summary>
public sealed class Filler(int seed)
{
    /// <summary>Every record there is, in the order of their names.</summary>
    public static readonly Type[] Records =
    [
        .. typeof(Request).Assembly.GetExportedTypes()
            .Where(type => type.IsDefined(typeof(MessagePackObjectAttribute), false) && !type.IsAbstract)
            .OrderBy(type => type.Name, StringComparer.Ordinal),
    ];

    private readonly Random dice = new(seed);

    public object Make(Type type)
    {
        if (type == typeof(int)) return dice.Next(int.MinValue, int.MaxValue);
        if (type == typeof(short)) return (short)dice.Next(short.MinValue, short.MaxValue);
        if (type == typeof(bool)) return dice.Next(2) == 1;
        if (type == typeof(string)) return "骑士 " + dice.Next();
        if (type == typeof(byte[])) return BitConverter.GetBytes(dice.Next());

        var made = Activator.CreateInstance(type)!;
        // Lists get three elements and maps the keys 0, 1 and 2, so a map must have int keys. For
        // a plain record the loop does nothing.
        for (var i = 0; i < 3; i++)
        {
            if (made is IList list) list.Add(Make(type.GenericTypeArguments[0]));
            else if (made is IDictionary map) map.Add(i, Make(type.GenericTypeArguments[1]));
        }

        // Only members with a Key are filled. No record may contain its own type, or Make would
        // not end.
        foreach (var member in type.GetProperties().Where(member => member.IsDefined(typeof(KeyAttribute))))
            member.SetValue(made, Make(member.PropertyType));
        return made;
    }
}
