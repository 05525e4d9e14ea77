using System.Reflection;

namespace Orvane.Engine;

/// <summary>Finds component classes by the names that templates and code use. The game hands over its assemblies at start.</summary>
public static class Types
{
    [SameInEveryRun] private static readonly Lock gate = new();
    [SameInEveryRun] private static readonly HashSet<Assembly> assemblies = [];
    [SameInEveryRun] private static readonly Dictionary<string, Type?> byName = new(StringComparer.Ordinal);

    static Types() => Register(typeof(Types).Assembly);

    public static void Register(Assembly assembly)
    {
        lock (gate)
        {
            if (!assemblies.Add(assembly)) return;

            foreach (var type in assembly.GetTypes())
            {
                if (type.IsNested || type.IsAbstract || type.FullName is null) continue;

                byName[type.FullName] = type;
                // A short name that two classes share names neither.
                if (type.Name != type.FullName && !byName.TryAdd(type.Name, type) && byName[type.Name] != type) byName[type.Name] = null;
            }
        }
    }

    internal static IReadOnlyCollection<string> Names
    {
        get { lock (gate) return [.. byName.Keys]; }
    }

    /// <summary>Any class of the registered assemblies, by short or full name; none when unknown or ambiguous.</summary>
    public static Type? Find(string name)
    {
        lock (gate) return byName.GetValueOrDefault(name);
    }
}
