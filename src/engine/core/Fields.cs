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
        IsObject = Refers(Type);
    }

    public string Name { get; }

    public Type Type { get; }

    public bool IsSignal { get; }

    public bool IsCopied { get; }

    public ChildAttribute? Child { get; }

    /// <summary>It refers to an object or a component.</summary>
    public bool IsObject { get; }

    /// <summary>The class says that it is never empty.</summary>
    public bool IsNeeded
    {
        get
        {
            var nullability = new NullabilityInfoContext();
            return (property is not null ? nullability.Create(property) : nullability.Create(this.field!)).WriteState == NullabilityState.NotNull;
        }
    }

    /// <summary>Whether a type's values are objects or components, which templates name by their path.</summary>
    public static bool Refers(Type type) => type == typeof(Node) || type.IsInterface || typeof(Script).IsAssignableFrom(type);

    /// <summary>The child's object or component, where it is marked as one.</summary>
    public object? FindChild(Script script)
    {
        var found = script.Node.Child(Child!.Path);
        return Type == typeof(Node) ? found : found?.Get(Type);
    }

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
        foreach (var field in ChildrenOf(script))
        {
            if (field.FindChild(script) is { } value) field.Set(script, value);
            else if (!field.Child!.Optional) Runtime.Report(new MissingMemberException($"{script} needs a {field.Type.Name} at \"{field.Child.Path}\"."), script);
        }
    }

    /// <summary>What a script in a template can't be without, and hasn't got.</summary>
    public static IEnumerable<Field> FindGaps(Script script) =>
        Of(script.GetType()).Values.Where(field => field is { IsObject: true, Child: null } && field.Get(script) is null && field.IsNeeded)
            .Concat(ChildrenOf(script).Where(field => !field.Child!.Optional && field.FindChild(script) is null));

    private static Field[] ChildrenOf(Script script) => children.GetOrAdd(script.GetType(), static type =>
        [.. Levels(type).SelectMany(level => level.GetMembers(Own)).Where(member => member.IsDefined(typeof(ChildAttribute))).Select(member => new Field(member))]);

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
