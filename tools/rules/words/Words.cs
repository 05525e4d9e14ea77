namespace Orvane.Rules;

/// <summary>Reads everything that is spoken: the tables story, dialogue, daily_dialogue and small_theater.</summary>
public static class Words
{
    /// <param name="folder">Folder of the written texts.</param>
    /// <param name="add">Takes a row for a table.</param>
    public static void Read(string folder, Report report, Action<string, Row> add)
    {
    }
}
