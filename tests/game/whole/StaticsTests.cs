/*
 * Searches the assemblies that hold Runtime and GM by reflection for static fields that could
 * carry something from one run into the next. The test gathers the fields, leaves out constants
 * and asks IsSafe about the others, which goes by a mark or by what IsFixed says of the type.
 * Whatever remains is listed by its full name, and that list must be empty.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Orvane.Engine;

namespace Orvane.Game.Tests.Whole;

/// <summary>A process may play many runs. What changes in one must not be found in the next.</summary>
public sealed class StaticsTests
{
    [Fact]
    public void What_can_change_belongs_to_its_run()
    {
        var left = new[] { typeof(Runtime).Assembly, typeof(GM).Assembly }
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => !type.IsDefined(typeof(CompilerGeneratedAttribute)) && !type.IsEnum && type.Namespace?.EndsWith("Generated", StringComparison.Ordinal) != true)
            .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Where(field => !field.IsLiteral && !IsSafe(field))
            .Select(field => $"{field.DeclaringType!.FullName}.{field.Name}")
            .Order(StringComparer.Ordinal);

        Assert.Empty(left);
    }

    /// <summary>
    /// A mark suffices even for a field that is assigned later. Without one, readonly is not enough
    /// by itself: a readonly List could still be filled, so its type has to pass as well.
    /// </summary>
    private static bool IsSafe(FieldInfo field) =>
        field.IsDefined(typeof(SameInEveryRunAttribute))
        || PropertyOf(field)?.IsDefined(typeof(SameInEveryRunAttribute)) == true
        || (field.IsInitOnly && IsFixed(field.FieldType));

    /// <summary>
    /// The compiler puts a property's name between angle brackets at the start of its backing
    /// field, while the attribute stands on the property. The text between the brackets leads from
    /// one to the other.
    /// </summary>
    private static PropertyInfo? PropertyOf(FieldInfo field) => field.Name.StartsWith('<')
        ? field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>', StringComparison.Ordinal)], BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
        : null;

    private static bool IsFixed(Type type) =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(TimeSpan) || type == typeof(Color)
        || typeof(System.Text.RegularExpressions.Regex).IsAssignableFrom(type)
        || (type.Namespace == "System.Numerics" && type.IsValueType)
        || (type.Namespace == "System.Collections.Immutable")
        || (type.IsGenericType && (type.GetGenericTypeDefinition() == typeof(PerRun<>) || type.GetGenericTypeDefinition() == typeof(Only<>) || type.GetGenericTypeDefinition() == typeof(IReadOnlyDictionary<,>) || type.GetGenericTypeDefinition() == typeof(Notice<>)))
        || type == typeof(Notice) || IsPersistent(type);

    // Settings keep their value in the preferences, not in themselves.
    private static bool IsPersistent(Type? type) => type is not null && ((type.IsGenericType && type.GetGenericTypeDefinition() == typeof(PersistentData<>)) || IsPersistent(type.BaseType));
}
