using System.Collections.Concurrent;
using System.Reflection;

namespace Orvane.Engine;

/// <summary>One property or field of a component that a template can fill and a copy takes along.</summary>
internal sealed class Field
{
    private readonly PropertyInfo? property;
    private readonly FieldInfo? field;

    public Field(MemberInfo member)
    {
        Name = member.Name;
        property = member as PropertyInfo;
        field = member as FieldInfo;
        Type = property?.PropertyType ?? field!.FieldType;
        IsSignal = typeof(SignalBase).IsAssignableFrom(Type);
        IsCopied = !member.IsDefined(typeof(NotCopiedAttribute));
        Child = member.GetCustomAttribute<ChildAttribute>();
    }

    public string Name { get; }

    public Type Type { get; }

    public bool IsSignal { get; }

    public bool IsCopied { get; }

    public ChildAttribute? Child { get; }

    public object? Get(Script script) => property is not null ? property.GetValue(script) : field!.GetValue(script);

    public void Set(Script script, object? value)
    {
        if (property is not null) property.SetValue(script, value);
        else field!.SetValue(script, value);
    }
}

/// <summary>
/// What templates may fill in a component: public properties and fields that can be written, those marked as given,
/// and signals (with a method's name). Fields marked as children are filled by path.
/// </summary>
internal static class Fields
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    [SameInEveryRun] private static readonly ConcurrentDictionary<Type, Dictionary<string, Field>> known = new();
    [SameInEveryRun] private static readonly ConcurrentDictionary<Type, Field[]> children = new();

    public static IReadOnlyDictionary<string, Field> Of(Type type) => known.GetOrAdd(type, static type =>
    {
        var found = new Dictionary<string, Field>(StringComparer.OrdinalIgnoreCase);
        // From the base class on, so that copies set what others build on first.
        foreach (var level in Levels(type))
            foreach (var member in level.GetMembers(Own))
                if (IsFilled(member)) found[member.Name] = new Field(member);

        return found;
    });

    /// <summary>Fills the fields that name an object or a component below the script's own object.</summary>
    public static void FillChildren(Script script)
    {
        foreach (var field in children.GetOrAdd(script.GetType(), static type =>
            [.. Levels(type).SelectMany(level => level.GetMembers(Own)).Where(member => member.IsDefined(typeof(ChildAttribute))).Select(member => new Field(member))]))
        {
            var found = script.Node.Child(field.Child!.Path);
            object? value = field.Type == typeof(Node) ? found : found?.Get(field.Type);
            if (value is not null) field.Set(script, value);
            else if (!field.Child.Optional) Runtime.Report(new MissingMemberException($"{script} needs a {field.Type.Name} at \"{field.Child.Path}\"."), script);
        }
    }

    private static Stack<Type> Levels(Type type)
    {
        var levels = new Stack<Type>();
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType) levels.Push(at);
        return levels;
    }

    private static bool IsFilled(MemberInfo member) => member switch
    {
        PropertyInfo { GetMethod: not null } property when property.GetIndexParameters().Length == 0 =>
            property.SetMethod is null
                ? typeof(SignalBase).IsAssignableFrom(property.PropertyType)
                : property is { GetMethod.IsPublic: true, SetMethod.IsPublic: true } || member.IsDefined(typeof(GivenAttribute)),
        FieldInfo field => (field.IsPublic && !field.IsInitOnly) || (field.IsPublic && typeof(SignalBase).IsAssignableFrom(field.FieldType))
            || member.IsDefined(typeof(GivenAttribute)),
        _ => false,
    };
}
