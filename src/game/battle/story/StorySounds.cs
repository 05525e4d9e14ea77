namespace Orvane;

/// <summary>The sounds of the place where a story happens. They go on from line to line until a line says otherwise.</summary>
public sealed class StorySounds
{
    private const string Keep = "1";

    // The repeat of each sound; none for one that plays without a break.
    private readonly Dictionary<string, Action?> curSoundDic = [];

    public IReadOnlyCollection<string> Active => curSoundDic.Keys;

    private static float Volume => Config.PersistData_effectVolume.Get();

    /// <param name="sounds">"name,loop,delay;…"; "1" leaves all as it is, "0" ends all.</param>
    public void Play(string? sounds)
    {
        var entries = (sounds ?? "").Split(';');
        if (entries[0] == Keep) return;

        var wanted = new HashSet<string>();
        foreach (var entry in entries)
        {
            if (entry.Split(',') is not [{ Length: > 0 } name, var loop, var delay, ..] || !float.TryParse(delay, out var seconds)) continue;
            if (curSoundDic.ContainsKey(name) || Begin(name, loop == "1", seconds)) wanted.Add(name);
        }

        foreach (var name in curSoundDic.Keys.Where(name => !wanted.Contains(name)).ToArray()) End(name);
    }

    public void Clear()
    {
        foreach (var name in curSoundDic.Keys.ToArray()) End(name);
    }

    /// <returns>Whether it goes on after this line.</returns>
    private bool Begin(string name, bool loop, float every)
    {
        if (every > 0)
        {
            Action again = () => GM.sound.PlayEffect(name, volume: Volume);
            Timer.invoke(again, every, 0);
            curSoundDic[name] = again;
            return true;
        }

        GM.sound.PlayEffect(name, volume: Volume, loop: loop);
        if (loop) curSoundDic[name] = null;
        return loop;
    }

    private void End(string name)
    {
        if (curSoundDic.Remove(name, out var again) && again is not null) Timer.cancelInvoke(again);
        GM.sound.StopEffect(name);
    }
}
