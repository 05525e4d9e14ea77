using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>An object that comes back again and again.</summary>
public interface IPoolItem
{
    bool IsReadyForReuse();

    void Initial();

    void SetParent(Node parent);

    void Show();

    void Hide();
}

/// <summary>A pooled object is free while it is switched off, whoever did that.</summary>
public abstract class BasePoolItem : BaseGO, IPoolItem
{
    public virtual bool IsReadyForReuse() => !Node.Active;

    public virtual void SetParent(Node parent)
    {
        Node.SetParent(parent, keepWorld: true);
        Node.Scale = Vector3.One;
        Node.Position = Vector3.Zero;
    }

    public virtual void Show() => Node.Active = true;

    public virtual void Hide() => Node.Active = false;
}

/// <summary>Copies of one template. A new one is made only when all others are in use.</summary>
public sealed class Pool<T>(string moduleName, string prefabName)
    where T : class, IPoolItem
{
    private readonly List<T> list = [];
    private Node? prefab;

    /// <summary>A free copy, neither shown nor placed yet.</summary>
    public T GetItem() => list.Find(static item => item.IsReadyForReuse()) ?? CreateItem();

    public T CreateItem()
    {
        prefab ??= AssetManager.GetInstance().loadModuleComPrefab(moduleName, prefabName);
        var copy = Node.Copy(prefab);
        var item = copy.Get<T>() ?? throw new InvalidOperationException($"The template {prefabName} has no {typeof(T).Name}.");
        item.Initial();
        list.Add(item);
        return item;
    }

    public void Add(T item) => list.Add(item);

    public void Remove(T item) => list.Remove(item);

    public void HideAll()
    {
        foreach (var item in list) item.Hide();
    }
}
