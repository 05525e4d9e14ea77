namespace Orvane.Engine;

/// <summary>The scene in play: its name, its change, and look-ups in it.</summary>
public static class Scene
{
    private static readonly PerRun<State> state = new(() => new State());

    private sealed class State
    {
        public string Name = "";
        public string? Next;
    }

    /// <summary>Name of the scene in play.</summary>
    public static string Name => state.Value.Name;

    /// <summary>Asks for another scene. At the start of the next frame the old scene's objects are destroyed, except kept ones.</summary>
    public static void Load(string name) => state.Value.Next = name;

    /// <summary>
    /// The first active object of that name, in tree order; none when there is none.
    /// What is looked for here has to be active in its template.
    /// </summary>
    public static Node? Find(string name)
    {
        foreach (var root in Runtime.Current.Roots)
            if (root.Active && Find(root, name) is { } found) return found;

        return null;
    }

    /// <summary>The first component of that kind on an active object. Closed pop-ups stay alive and are not found.</summary>
    public static T? Find<T>() where T : class
    {
        foreach (var root in Runtime.Current.Roots)
            if (root.Active && root.Below<T>() is { } found) return found;

        return null;
    }

    /// <summary>Every component of that kind on an active object.</summary>
    public static List<T> All<T>() where T : class
    {
        var found = new List<T>();
        foreach (var root in Runtime.Current.Roots)
            if (root.Active) found.AddRange(root.AllBelow<T>());

        return found;
    }

    /// <summary>Of all components of that kind on active objects, the one that is drawn above the others; of equals the later one in the tree.</summary>
    public static T? Front<T>(Func<T, bool> counts) where T : class
    {
        Script? front = null;
        foreach (var one in All<T>())
            if (one is Script script && counts(one) && (front is null || Sight.IsAbove(script.Node, front.Node))) front = script;

        return front as T;
    }

    internal static void ChangeIfAsked()
    {
        var now = state.Value;
        if (now.Next is not { } name) return;

        now.Next = null;
        foreach (var root in Runtime.Current.Roots.ToArray())
            if (!root.IsKept) root.Destroy();

        now.Name = name;
        var scene = Node.Copy(Assets.Template("scenes/" + name));
        scene.Name = name;
    }

    private static Node? Find(Node node, string name)
    {
        if (node.Name == name) return node;

        foreach (var child in node.Children)
            if (child.Active && Find(child, name) is { } found) return found;

        return null;
    }
}
