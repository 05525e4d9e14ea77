using Orvane.Engine;

namespace Orvane;

/// <summary>Objects that come and go all the time. They are made once and wait hidden.</summary>
internal sealed class NodeStock(Node home)
{
    private readonly Dictionary<string, Stack<Node>> free = [];
    private readonly HashSet<Node> taken = [];

    /// <summary>Objects that are in use.</summary>
    public IReadOnlyCollection<Node> Taken => taken;

    /// <summary>A copy of a template, still hidden.</summary>
    public Node Take(string path, Node? parent = null)
    {
        if (!free.TryGetValue(path, out var waiting)) free[path] = waiting = [];
        if (!waiting.TryPop(out var node))
        {
            node = Node.Copy(GM.asset.loadEffPrefab(path));
            node.Active = false;
            node.Name = path;
        }

        taken.Add(node);
        node.SetParent(parent ?? home, keepWorld: false);
        return node;
    }

    /// <summary>The object can be used again.</summary>
    public void Back(Node node)
    {
        if (!taken.Remove(node)) return;

        node.Active = false;
        free[node.Name].Push(node);
    }

    public void BackAll()
    {
        foreach (var node in taken.ToArray()) Back(node);
    }
}
