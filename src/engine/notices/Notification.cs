namespace Orvane.Engine;

/// <summary>What happened, by name, with anything that belongs to it.</summary>
public sealed record Notification(string Name, object? Body = null, string? Type = null);

/// <summary>The name of a notification without a body.</summary>
public sealed record Notice(string Name)
{
    public override string ToString() => Name;
}

/// <summary>The name of a notification together with the kind of its body, so that the compiler checks both ends.</summary>
public sealed record Notice<T>(string Name)
{
    public override string ToString() => Name;
}
