/*
 * Gives single settings a type, a default and a key in the preferences. Get and Set in the base
 * class are the way in; subclasses supply GetAction and SetAction for their kind of value. Int,
 * float and string go straight to the preferences, while bool and DateTime pass through an inner
 * handle of a simpler type. The type is part of the key, so one name can serve several types
 * without a clash.
 */
using Orvane.Engine;

namespace Orvane;

/// <summary>A named, typed setting in the preferences. It is read and written directly, never cached.</summary>
public abstract class PersistentData<T>(string key, T defaultValue)
{
    public string Key { get; } = key;

    /// <summary>
    /// The default is handed back but not written, so a new default reaches all who have never
    /// stored a value.
    /// </summary>
    public T Get() => Preferences.Has(Key) ? GetAction() : defaultValue;

    public void Set(T value) => SetAction(value);

    public override string ToString() => $"[PersistentData: Key = {Key}, value = {Get()}]";

    /// <summary>
    /// Get calls this only when the key is present, so an override needs no default for a missing
    /// one.
    /// </summary>
    protected abstract T GetAction();

    protected abstract void SetAction(T value);

    /// <summary>
    /// KeyOf&lt;int&gt;("a") gives "System.Int32_a".
    /// </summary>
    private protected static string KeyOf<TStored>(string name) => $"{typeof(TStored).FullName}_{name}";
}

public sealed class PersistentData_int(string name, int defaultValue) : PersistentData<int>(KeyOf<int>(name), defaultValue)
{
    protected override int GetAction() => Preferences.GetInt(Key);

    protected override void SetAction(int value) => Preferences.Set(Key, value);
}

public sealed class PersistentData_float(string name, float defaultValue) : PersistentData<float>(KeyOf<float>(name), defaultValue)
{
    protected override float GetAction() => Preferences.GetFloat(Key);

    protected override void SetAction(float value) => Preferences.Set(Key, value);
}

public sealed class PersistentData_string(string name, string? defaultValue) : PersistentData<string?>(KeyOf<string>(name), defaultValue)
{
    protected override string? GetAction() => Preferences.GetText(Key);

    /// <summary>
    /// Null is written as an empty text; it doesn't remove the key.
    /// </summary>
    protected override void SetAction(string? value) => Preferences.Set(Key, value ?? "");
}

/// <summary>A setting of a kind that the preferences don't know, stored through one that they do. Both carry the same key.</summary>
public abstract class AdvancedPersistentData<T, TStored> : PersistentData<T>
{
    /// <summary>
    /// The key is wrapped twice because the inner handle wraps its name once itself. For a bool "a"
    /// the inner one is given "System.Boolean_a" and makes "System.Int32_System.Boolean_a", the
    /// same as here. Were they to differ, Get would look for a key that Set never writes.
    /// </summary>
    protected AdvancedPersistentData(string name, T defaultValue) : base(KeyOf<TStored>(KeyOf<T>(name)), defaultValue) =>
        basePersistentData = InitialBasePersistentData(KeyOf<T>(name), defaultValue);

    protected PersistentData<TStored> basePersistentData { get; }

    /// <summary>
    /// Called from the constructor, before the body of a subclass's constructor could run, so build
    /// the handle from the arguments alone.
    /// </summary>
    protected abstract PersistentData<TStored> InitialBasePersistentData(string key, T defaultValue);
}

public sealed class PersistentData_bool(string name, bool defaultValue) : AdvancedPersistentData<bool, int>(name, defaultValue)
{
    protected override bool GetAction() => basePersistentData.Get().EXP_Int2Bool();

    protected override void SetAction(bool value) => basePersistentData.Set(value.EXP_Bool2Int());

    protected override PersistentData<int> InitialBasePersistentData(string key, bool defaultValue) =>
        new PersistentData_int(key, defaultValue.EXP_Bool2Int());
}

public sealed class PersistentData_dateTime(string name, DateTime defaultValue) : AdvancedPersistentData<DateTime, string?>(name, defaultValue)
{
    /// <summary>
    /// Kept here because the base class doesn't show its default to subclasses.
    /// </summary>
    private readonly DateTime fallback = defaultValue;

    /// <summary>
    /// A text that can't be read as a date counts as the default.
    /// </summary>
    protected override DateTime GetAction() =>
        DateTime.TryParse(basePersistentData.Get(), out var date) ? date : fallback;

    protected override void SetAction(DateTime value) => basePersistentData.Set(Write(value));

    protected override PersistentData<string?> InitialBasePersistentData(string key, DateTime defaultValue) =>
        new PersistentData_string(key, Write(defaultValue));

    private static string Write(DateTime date) => date.ToString();
}
