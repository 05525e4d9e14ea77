using System.Collections;

namespace Orvane;

/// <summary>Shows whether something waits.</summary>
public interface IDotNotication
{
    void EnableDot(bool enable);
}

/// <summary>A place in the tree of things that wait for the player.</summary>
public abstract class DotNotificationNode
{
    public abstract bool isActive { get; }

    public abstract DotNotificationNode? this[string name] { get; set; }

    public abstract bool ContainsKey(string key);
}

/// <summary>Something that waits.</summary>
public sealed class LeafDotNotificationNode : DotNotificationNode
{
    public override bool isActive => true;

    public override DotNotificationNode? this[string name]
    {
        get => null;
        set => throw new InvalidOperationException("叶节点不存在子节点，Set操作无效");
    }

    public override bool ContainsKey(string key) => false;
}

/// <summary>Has its dot on while anything waits below it.</summary>
public sealed class RootDotNotificationNode : DotNotificationNode, IEnumerable<DotNotificationNode>
{
    private readonly Dictionary<string, DotNotificationNode> ChildNodes = [];

    public IDotNotication? NotificationGO { get; set; }

    public override bool isActive => ChildNodes.Values.Any(child => child.isActive);

    public override DotNotificationNode? this[string name] { get => ChildNodes[name]; set => ChildNodes[name] = value!; }

    public override bool ContainsKey(string key) => ChildNodes.ContainsKey(key);

    /// <summary>A child of that name that exists already stays.</summary>
    public void AddChild(string name, DotNotificationNode child) => ChildNodes.TryAdd(name, child);

    public bool RemoveChild(string name) => ChildNodes.Remove(name);

    public void Display() => NotificationGO?.EnableDot(isActive);

    public IEnumerator<DotNotificationNode> GetEnumerator() => ChildNodes.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
