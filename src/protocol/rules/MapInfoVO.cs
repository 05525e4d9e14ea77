using MessagePack;

/// <summary>
/// The boards of all levels, layer by layer. Under each level's number stand its rows from the top, each with the ids of its cells;
/// "0" is an empty one.
/// </summary>
[MessagePackObject]
public sealed class MapInfoVO
{
    [Key(0)] public Dictionary<int, List<List<string>>>? EquMap { get; set; } // elements
    [Key(1)] public Dictionary<int, List<List<string>>>? GroundMap { get; set; }
    [Key(2)] public Dictionary<int, List<List<string>>>? HinderColMap { get; set; } // walls at the right edge of their cells
    [Key(3)] public Dictionary<int, List<List<string>>>? HinderMap { get; set; } // walls at the top edge
    [Key(4)] public Dictionary<int, List<List<string>>>? MaskHinderMap { get; set; }
    [Key(5)] public Dictionary<int, List<List<string>>>? RectHinderMap { get; set; } // blocks
    [Key(6)] public Dictionary<int, List<List<string>>>? BottomMap { get; set; } // pictures to lay bare
}
