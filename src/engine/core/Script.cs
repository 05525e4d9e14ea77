using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Orvane.Engine;

/// <summary>
/// A component of a scene object. Widgets, tweens and effects are scripts too: each can host routines and take messages.
/// The callbacks are empty here; a script overrides what it needs.
/// </summary>
public abstract class Script
{
    internal Node? node;
    internal long Age;
    internal bool HasCreated;
    internal bool IsLive;
    internal bool HasStarted;
    internal bool IsDead;
    internal List<Routine>? Routines;
    private bool on = true;

    /// <summary>The object it stands on. A dead script keeps none and must not be asked.</summary>
    [NotCopied]
    public Node Node => node ?? throw new ObjectDisposedException(GetType().Name, "The object of this script has been destroyed.");

    /// <summary>The script's own switch: an object can stay active while one of its components is off.</summary>
    public bool On
    {
        get => on;
        set
        {
            if (on == value || IsDead) return;

            on = value;
            node?.Settle(this);
        }
    }

    /// <summary>Active in the tree and switched on.</summary>
    public bool IsActive => !IsDead && on && node is { ActiveInTree: true };

    /// <summary>Once, when the object and everything made with it exists.</summary>
    protected virtual void Created() { }

    /// <summary>At each change to being active, with the flags already changed.</summary>
    protected virtual void Enabled() { }

    /// <summary>At each change to being inactive; the object is still whole.</summary>
    protected virtual void Disabled() { }

    /// <summary>Once, before the first frame in which the script is active.</summary>
    protected virtual void Started() { }

    protected virtual void EveryFrame() { }

    protected virtual void Late() { }

    /// <summary>At each fixed-rate tick of 0.02 s.</summary>
    protected virtual void EveryTick() { }

    protected virtual void Destroyed() { }

    // How the loop reaches the callbacks, without making a delegate at each call.
    [SameInEveryRun] internal static readonly Action<Script> Create = static script => script.Created();
    [SameInEveryRun] internal static readonly Action<Script> Enable = static script => script.Enabled();
    [SameInEveryRun] internal static readonly Action<Script> Disable = static script => script.Disabled();
    [SameInEveryRun] internal static readonly Action<Script> Start = static script => script.Started();
    [SameInEveryRun] internal static readonly Action<Script> Frame = static script => script.EveryFrame();
    [SameInEveryRun] internal static readonly Action<Script> AfterFrame = static script => script.Late();
    [SameInEveryRun] internal static readonly Action<Script> Tick = static script => script.EveryTick();
    [SameInEveryRun] internal static readonly Action<Script> End = static script => script.Destroyed();

    /// <summary>The object has become active. Comes to components that are switched off, too.</summary>
    internal virtual void Woken() { }

    /// <summary>The object or one above it was moved, turned or scaled.</summary>
    internal virtual void Moved() { }

    /// <summary>The object or one above it has got another parent, or another place among its siblings.</summary>
    internal virtual void Rehung() { }

    /// <summary>This copy has got all fields of the original; what stands in no field comes along here.</summary>
    internal virtual void CopiedFrom(Script original) { }

    /// <summary>Starts a routine that ends when this script's object is hidden. The first stretch runs at once.</summary>
    public Routine StartRoutine(IEnumerator steps) => Runtime.Current.Routines.Start(this, steps);

    /// <summary>Ends every routine of this script, not those of its neighbours.</summary>
    public void StopRoutines()
    {
        if (Routines is null) return;

        foreach (var routine in Routines.ToArray()) routine.Stop();
    }

    /// <summary>Calls a method by name once, after so many seconds. Survives hiding, ends with the object.</summary>
    public void CallLater(string method, float after) => Runtime.Current.Calls.Add(this, method, after, 0);

    /// <summary>Calls a method by name first after <paramref name="first"/> seconds, then every <paramref name="every"/> seconds.</summary>
    public void CallRepeatedly(string method, float first, float every) => Runtime.Current.Calls.Add(this, method, first, every);

    /// <summary>Ends all waiting calls of that name; without a name, all.</summary>
    public void StopCalls(string? method = null) => Runtime.Current.Calls.Remove(this, method);

    /// <summary>Tells every script on this object and above it that has such a method, nearest first.</summary>
    public void SendUp(string method, object? value = null) => node?.SendUp(method, value);

    public T? Get<T>() where T : class => node?.Get<T>();

    public override string ToString() => $"{node?.Path ?? "(destroyed)"} [{GetType().Name}]";
}

public static class Life
{
    /// <summary>Not none and not destroyed. References kept longer than a scene are asked this, not compared with null.</summary>
    public static bool Alive([NotNullWhen(true)] this Node? node) => node is { IsDead: false };

    public static bool Alive([NotNullWhen(true)] this Script? script) => script is { IsDead: false };
}

/// <summary>A field or property filled by the template, whatever its access. Public properties need no mark.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class GivenAttribute : Attribute;

/// <summary>A field filled with an object or component below the script's own object, before <see cref="Script.Created"/>.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ChildAttribute(string path) : Attribute
{
    public string Path { get; } = path;

    /// <summary>The script can live without it.</summary>
    public bool Optional { get; set; }
}

/// <summary>A public property that only shows another one's value, or one that belongs to this object alone: copies leave it out.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class NotCopiedAttribute : Attribute;
