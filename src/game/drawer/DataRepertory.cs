namespace Orvane;

/// <summary>Keeps things by their type and a key. Only the types that it was made for have a place in it.</summary>
public sealed class DataRepertory(params IEnumerable<Type> types)
{
    private readonly Dictionary<Type, Dictionary<string, object>> dateMap = types.ToDictionary(static type => type, static _ => new Dictionary<string, object>());

    public void AddDate<T>(string key, T data)
        where T : notnull => GetTargetMap<T>().Add(key, data);

    public T GetDate<T>(string key) => GetTargetMap<T>().TryGetValue(key, out var data) ? (T)data : throw new KeyNotFoundException("Map 不存在对应的 key: " + key);

    public void RemoveDate<T>(string key) => GetTargetMap<T>().Remove(key);

    public Dictionary<string, object> GetTargetMap<T>() => dateMap.GetValueOrDefault(typeof(T)) ?? throw new KeyNotFoundException($"找不到对应 Type 的 Map: {typeof(T)}");
}
