namespace Orvane.Rules;

/// <summary>What players read has to fit its place on the screen, and codes have to stay in one piece where the game cuts texts.</summary>
internal static class TextCheck
{
    // Room in characters, as wide as Chinese ones.
    private static readonly (string Table, string Column, int Room)[] rooms =
    [
        ("knight", "Knight_name", 4), ("knight", "Knight_desc", 30), ("knight_skin", "Skin_name", 6), ("knight_skin", "Need", 12),
        ("knight_awaken", "Skill_desc", 23),
        ("gift", "Gift_name", 7), ("event", "Event_desc", 24), ("task", "Task_desc", 20),
        ("items", "Name", 7), ("items", "Item_desc", 26), ("sales", "Name", 7),
        ("world_map_category", "Cate_name", 8), ("world_map_category", "Sub_name", 16), ("bright_book_cate", "Cate_name", 8),
    ];

    private static readonly (string Table, string Column)[] codes =
    [
        ("knight", "Knight_code"), ("knight_skin", "Skin_code"), ("gift", "Gift_code"), ("bright_book_cate", "Cate_code"),
        ("event", "Code"), ("sales", "Code"), ("task", "Task_code"), ("enemy", "Enemy_id"), ("enemy_skill", "Skill_id"),
    ];

    private static readonly (string Table, string Key)[] keys =
    [
        .. codes, ("knight_level", "Key_id"), ("knight_awaken", "Key_id"), ("knight_skill", "Skill_code"), ("knight_intimacy", "Key_id"),
        ("hinder", "Code"), ("dialogue", "Id"), ("daily_dialogue", "Id"), ("small_theater", "Id"), ("drop", "Level_code"), ("items", "Item_id"), ("items", "Id"),
    ];

    public static void Run(RuleSources sources, Report report)
    {
        foreach (var (table, column, room) in rooms)
            foreach (var row in sources[table].Where(row => Width(row[column]) > room))
                report.Error(row, column, $"\"{row[column]}\" is {Width(row[column])} characters wide, and there is room for {room}");

        foreach (var (table, column) in codes)
            foreach (var row in sources[table].Where(row => row[column].Length == 0 || row[column].Any(sign => "_:;,| ".Contains(sign))))
                report.Error(row, column, $"\"{row[column]}\" is empty or holds one of _ : ; , | or a blank");

        // The first row of a key is found, the others never.
        foreach (var (table, column) in keys)
            foreach (var row in sources[table].GroupBy(row => row[column]).Where(same => same.Key.Length > 0).SelectMany(same => same.Skip(1)))
                report.Error(row, column, $"{row[column]} stands in the table already");
    }

    /// <summary>Of the longest line. Latin letters and digits take half a place.</summary>
    private static int Width(string text) => text.Split('\n').Max(line => (line.Sum(sign => sign < 0x2000 ? 1 : 2) + 1) / 2);
}
