namespace Orvane.Engine;

/// <summary>
/// A named scene object: a place in the tree, a transform and a list of components.
/// Templates are nodes too; they stand outside the scene and none of their callbacks run until they are copied.
/// </summary>
public sealed partial class Node
{
    private readonly List<Node> children = [];
    private readonly List<Script> scripts = [];
    private bool active = true;
    private int layer;

    /// <summary>An empty, active object at the top of the scene.</summary>
    public Node(string name) : this(name, isTemplate: false)
    {
        ActiveInTree = true;
        Runtime.Current.Roots.Add(this);
    }

    internal Node(string name, bool isTemplate)
    {
        Name = name;
        IsTemplate = isTemplate;
    }

    /// <summary>Names are data: cells, levels and sounds are found by them.</summary>
    public string Name { get; set; }

    /// <summary>Marks what code looks for by kind; a pop-up's close button is "Respawn".</summary>
    public string? Tag { get; set; }

    /// <summary>Decides which input and cameras see the object.</summary>
    public int Layer
    {
        get => layer;
        set
        {
            if (layer == value) return;

            layer = value;
            if (ActiveInTree) Canvas.Current.Reorder();
        }
    }

    public Node? Parent { get; private set; }

    public bool IsDead { get; private set; }

    internal bool IsTemplate { get; private set; }

    internal bool IsKept { get; private set; }

    /// <summary>Active, and all above it too.</summary>
    public bool ActiveInTree { get; private set; }

    internal IReadOnlyList<Script> Scripts => scripts;

    internal IReadOnlyList<Node> Children => children;

    /// <summary>The way from the top of the scene, for messages to people.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>The object's own switch; see <see cref="ActiveInTree"/> for the other question.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsDead) return;

            active = value;
            if (!IsTemplate) Refresh();
        }
    }

    // ---- the tree

    public int ChildCount => children.Count;

    /// <summary>Hidden children count. None when there are not so many.</summary>
    public Node? ChildAt(int index) => index >= 0 && index < children.Count ? children[index] : null;

    public Node? ActiveChildAt(int index) => children.Where(child => child.active).ElementAtOrDefault(index);

    /// <summary>Its place among its siblings, hidden ones included.</summary>
    public int Index => Parent is null ? Runtime.Current.Roots.IndexOf(this) : Parent.children.IndexOf(this);

    /// <summary>The descendant at "A/B/C", hidden or not; none when there is none. An empty path is the object itself.</summary>
    public Node? Child(string path)
    {
        var found = this;
        foreach (var part in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            found = part == ".." ? found.Parent : found.children.Find(child => child.Name == part);
            if (found is null) return null;
        }

        return found;
    }

    /// <summary>A component of the descendant at that path.</summary>
    public T? Child<T>(string path) where T : class => Child(path)?.Get<T>();

    /// <summary>The first active descendant with that tag.</summary>
    public Node? FindTag(string tag)
    {
        foreach (var child in children)
        {
            if (!child.active) continue;
            if (child.Tag == tag) return child;
            if (child.FindTag(tag) is { } found) return found;
        }

        return null;
    }

    /// <summary>Hangs the object under another one, or at the top of the scene.</summary>
    /// <param name="keepWorld">It stays where it is seen; else its local place, turn and size stay.</param>
    public void SetParent(Node? parent, bool keepWorld)
    {
        if (IsDead || parent is { IsDead: true } || parent == Parent) return;
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this) throw new InvalidOperationException($"{Path} can't hang under its own descendant {parent!.Path}.");

        var pose = keepWorld ? WorldPose : default;
        Unhook();
        Parent = parent;
        if (parent is null) Runtime.Current.Roots.Add(this);
        else parent.children.Add(this);
        if (keepWorld) WorldPose = pose;
        else MarkMoved();

        if (IsTemplate && parent is { IsTemplate: false }) throw new InvalidOperationException($"{Name} is a template: copy it first.");
        if (IsTemplate) return;

        TellRehung();
        Refresh();
    }

    /// <summary>The object and all below it survive a change of scene.</summary>
    public void KeepAcrossScenes() => IsKept = true;

    /// <summary>Sets the layer of the object and of all below it.</summary>
    public void SetLayerBelow(int layer)
    {
        Layer = layer;
        foreach (var child in children) child.SetLayerBelow(layer);
    }

    // ---- copies

    /// <summary>Copies a template or a living object. The copy has no parent yet and is named "… (Clone)" without the blank.</summary>
    public Node Copy() => Copier.Copy(this);

    /// <summary>Copies what may be missing: a copy of none is an empty object and an error in the log, so that a lost effect stops nothing.</summary>
    public static Node Copy(Node? original)
    {
        if (original.Alive()) return original.Copy();

        Log.Error("A copy of a missing template was asked for; an empty object stands in.");
        return new Node("(Clone)");
    }

    // ---- components

    public T Add<T>() where T : Script, new() => (T)Add(new T());

    public Script Add(Type type) => Add((Script)Activator.CreateInstance(type, nonPublic: true)!);

    /// <summary>Adds a component by its class name, with its namespace only where two classes share a name.</summary>
    public Script? Add(string className)
    {
        if (Types.Find(className) is { } type) return Add(type);

        Log.Error($"{Path}: there is no component class {className}.");
        return null;
    }

    /// <summary>The first component of that kind on this object: a class, a base class or an interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var script in scripts)
            if (script is T found) return found;

        return null;
    }

    public Script? Get(Type type) => scripts.Find(type.IsInstanceOfType);

    public Script? Get(string className) => Types.Find(className) is { } type ? Get(type) : null;

    public T GetOrAdd<T>() where T : Script, new() => Get<T>() ?? Add<T>();

    public IEnumerable<T> All<T>() where T : class => scripts.OfType<T>();

    /// <summary>The first component of that kind here or below, depth first in child order.</summary>
    /// <param name="hidden">Looks into switched-off descendants too.</param>
    public T? Below<T>(bool hidden = false) where T : class
    {
        if (Get<T>() is { } own) return own;

        foreach (var child in children)
            if ((hidden || child.active) && child.Below<T>(hidden) is { } found) return found;

        return null;
    }

    /// <summary>All components of that kind here and below. The order is depth first in child order.</summary>
    public List<T> AllBelow<T>(bool hidden = false) where T : class
    {
        var found = new List<T>();
        Collect(found, hidden);
        return found;
    }

    /// <summary>The components of that kind on the direct children only.</summary>
    public List<T> OnChildren<T>() where T : class => [.. children.SelectMany(child => child.scripts).OfType<T>()];

    /// <summary>The nearest component of that kind here or above.</summary>
    public T? Above<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;

        return null;
    }

    /// <summary>Takes a component away.</summary>
    public void Remove(Script script)
    {
        if (!scripts.Contains(script)) return;

        End(script);
        scripts.Remove(script);
        script.node = null;
    }

    // ---- messages

    /// <summary>Calls a method on every script of this object that has it.</summary>
    /// <returns>Whether anybody had it.</returns>
    public bool CallByName(string method, object? value = null)
    {
        var heard = false;
        foreach (var script in scripts.ToArray())
            heard |= script.Alive() && Methods.Call(script, method, value);

        if (!heard) Log.WarnOnce($"{Path} has no script with a method {method}.");
        return heard;
    }

    /// <summary>Tells every script here and above that has such a method, nearest first. Nobody has to.</summary>
    public void SendUp(string method, object? value = null)
    {
        var heard = false;
        for (var at = this; at is not null; at = at.Parent)
            foreach (var script in at.scripts.ToArray())
                heard |= script.Alive() && Methods.Call(script, method, value);

        if (!heard) Log.WarnOnce($"No script has a method {method} (sent up from {Path}).");
    }

    // ---- the end

    /// <summary>Ends the object and all below it at once: it leaves every list and look-up within this call.</summary>
    public void Destroy()
    {
        if (IsDead) return;

        if (!IsTemplate)
        {
            active = false;
            Refresh();
        }

        Unhook();
        Parent = null;
        Bury();
    }

    public override string ToString() => Path;

    internal void AddTemplateScript(Script script)
    {
        script.node = this;
        scripts.Add(script);
    }

    /// <summary>Takes a finished copy into the scene: parents before children, all created before any is enabled.</summary>
    internal void Enter()
    {
        Runtime.Current.Roots.Add(this);
        Refresh();
    }

    internal void SetOwnFlag(bool value) => active = value;

    internal void Adopt(Node child)
    {
        child.Parent = this;
        children.Add(child);
    }

    /// <summary>Brings one component in line with the flags: its callbacks run once for each real change.</summary>
    internal void Settle(Script script)
    {
        if (IsTemplate || script.IsDead) return;

        var live = script.HasCreated && script.On && ActiveInTree;
        if (live == script.IsLive) return;

        script.IsLive = live;
        Runtime.Current.Switch(script, live);
    }

    private Script Add(Script script)
    {
        ObjectDisposedException.ThrowIf(IsDead, this);

        AddTemplateScript(script);
        if (IsTemplate) return script;

        Fields.FillChildren(script);
        Create(script);
        Settle(script);
        return script;
    }

    private void Create(Script script)
    {
        if (script.HasCreated || script.IsDead) return;

        script.HasCreated = true;
        script.Age = Runtime.Current.NextAge();
        Runtime.Guard(Script.Create, script);
    }

    // The flags of the whole subtree change first, so that callbacks see the new state everywhere.
    private void Refresh()
    {
        var value = active && (Parent is null || Parent.ActiveInTree);
        if (value == ActiveInTree) return;

        var changed = new List<Node>();
        SetActiveInTree(value, changed);
        foreach (var changing in changed)
        {
            for (var i = 0; i < changing.scripts.Count; i++)
            {
                if (!value) changing.scripts[i].StopRoutines();
                else if (changing.ActiveInTree) changing.Create(changing.scripts[i]);
            }
        }

        foreach (var changing in changed)
        {
            foreach (var script in changing.scripts.ToArray())
            {
                if (value && changing.ActiveInTree) script.Woken();
                changing.Settle(script);
            }
        }
    }

    private void SetActiveInTree(bool value, List<Node> changed)
    {
        ActiveInTree = value;
        changed.Add(this);
        foreach (var child in children)
            if (child.active) child.SetActiveInTree(value, changed);
    }

    private void Collect<T>(List<T> found, bool hidden) where T : class
    {
        foreach (var script in scripts)
            if (script is T one) found.Add(one);

        foreach (var child in children)
            if (hidden || child.active) child.Collect(found, hidden);
    }

    private void TellRehung()
    {
        foreach (var script in scripts) script.Rehung();
        foreach (var child in children) child.TellRehung();
    }

    private void Unhook()
    {
        if (Parent is not null) Parent.children.Remove(this);
        else if (!IsTemplate) Runtime.Current.Roots.Remove(this);
    }

    private void Bury()
    {
        foreach (var child in children.ToArray()) child.Bury();
        foreach (var script in scripts.ToArray()) End(script);
        IsDead = true;
        children.Clear();
        Parent = null;
    }

    private void End(Script script)
    {
        if (script.IsDead) return;

        if (script.IsLive)
        {
            script.IsLive = false;
            Runtime.Current.Switch(script, live: false);
        }

        if (script.HasCreated) Runtime.Guard(Script.End, script);
        script.StopRoutines();
        script.IsDead = true;
        if (!IsTemplate) Runtime.Current.Calls.Remove(script, null);
    }
}
