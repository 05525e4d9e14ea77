/*
 * Calls a script's method from its name alone. A look-up by the script's runtime type and the name
 * walks up the class chain, and its result is kept in a cache that the runs share. The sent value
 * is then bent to the method's parameter and the method invoked; failures on the way go to the
 * runtime's report, not to the caller.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Orvane.Engine;

/// <summary>Calls methods by name, whatever their access, inherited ones too.</summary>
internal static class Methods
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Null is kept as well, so a name that a type lacks costs no second search through reflection.
    /// </summary>
    [SameInEveryRun] private static readonly ConcurrentDictionary<(Type Type, string Name), Entry?> known = new();

    private sealed record Entry(MethodInvoker Invoker, Type? Parameter);

    /// <returns>Whether the script has such a method.</returns>
    /// <remarks>A value sent to a method without a parameter is dropped; a method with one gets none when nothing was sent.</remarks>
    public static bool Call(Script script, string name, object? value)
    {
        if (known.GetOrAdd((script.GetType(), name), static key => Find(key.Type, key.Name)) is not { } entry) return false;

        // Fit stands inside the try because a conversion can throw, as "abc" for an int does. The
        // result is still true then: the script has the method.
        try
        {
            if (entry.Parameter is { } parameter) entry.Invoker.Invoke(script, Fit(value, parameter));
            else entry.Invoker.Invoke(script);
        }
        catch (Exception error)
        {
            Runtime.Report(error, script);
        }

        return true;
    }

    public static bool Has(Type type, string name) => known.GetOrAdd((type, name), static key => Find(key.Type, key.Name)) is not null;

    /// <summary>All names that could be called, for advice in messages.</summary>
    public static IEnumerable<string> Names(Type type) => type.GetMethods(Any & ~BindingFlags.DeclaredOnly).Select(method => method.Name);

    private static object? Fit(object? value, Type parameter)
    {
        if (value is null) return parameter.IsValueType && Nullable.GetUnderlyingType(parameter) is null ? Activator.CreateInstance(parameter) : null;
        if (parameter.IsInstanceOfType(value)) return value;

        // ChangeType can't convert to a nullable type, so its inner type is the target: "3" for an
        // int? becomes 3.
        var wanted = Nullable.GetUnderlyingType(parameter) ?? parameter;
        return value is IConvertible && typeof(IConvertible).IsAssignableFrom(wanted)
            ? Convert.ChangeType(value, wanted)
            : value;
    }

    private static Entry? Find(Type type, string name)
    {
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
        {
            // Private methods of a base class show up only when asked for level by level. The most
            // derived level with a match wins, and within it a method with a parameter goes before
            // one without.
            var found = at.GetMethods(Any)
                .Where(method => method.Name == name && !method.IsGenericMethodDefinition && method.GetParameters().Length <= 1)
                .OrderByDescending(method => method.GetParameters().Length)
                .FirstOrDefault();
            if (found is not null) return new Entry(MethodInvoker.Create(found), found.GetParameters().FirstOrDefault()?.ParameterType);
        }

        return null;
    }
}
