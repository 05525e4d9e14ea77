namespace Orvane;

/// <summary>
/// The board: an element in every cell and up to six layers of obstacles around them, and who may do what when.
/// Rows run from 0 at the top to 7; row −1 is where new elements come in.
/// </summary>
public sealed partial class LevelManager
{
    public const int Size = 8;

    private const int RowStep = 10;
    private const int Cells_ = RowStep * 11;

    // Below, above, right, left, below right, above left, above right, below left.
    private static readonly System.Collections.Immutable.ImmutableArray<int> steps = [RowStep, -RowStep, 1, -1, RowStep + 1, -RowStep - 1, -RowStep + 1, RowStep - 1];

    private static readonly System.Collections.Immutable.ImmutableArray<int> cells =
        [.. Enumerable.Range(0, Size * Size).Select(i => Key(i / Size, i % Size))];

    public LevelManager(Battle battle)
    {
        Battle = battle;
        linkItem = new LinkItem(this);
        linkSecDone = new LinkSecDone(this);
        moveItem = new MoveItem(this);
        checkMapFlush = new CheckMapFlush(this);
    }

    public Battle Battle { get; }

    public EquItem?[] map { get; } = new EquItem?[Cells_];

    /// <summary>Walls at the top edge of their cells.</summary>
    public HinderItem?[] hinderDic { get; } = new HinderItem?[Cells_];

    /// <summary>Walls at the right edge of their cells.</summary>
    public HinderItem?[] hinderColDic { get; } = new HinderItem?[Cells_];

    /// <summary>Blocks in place of elements, or riding on them.</summary>
    public HinderItem?[] rectHDic { get; } = new HinderItem?[Cells_];

    public HinderItem?[] maskHDic { get; } = new HinderItem?[Cells_];

    public HinderItem?[] groundHDic { get; } = new HinderItem?[Cells_];

    /// <summary>Each under its upper left cell.</summary>
    public HinderItem?[] bottomHDic { get; } = new HinderItem?[Cells_];

    /// <summary>Cleared pieces by goal kind, since the goals last heard.</summary>
    public Dictionary<string, int> deadHinder { get; } = [];

    /// <summary>Specials on the board.</summary>
    public int curSpecailNum { get; internal set; }

    /// <summary>Colour of what is being resolved.</summary>
    public int targetEquType { get; internal set; }

    /// <summary>Elements in the last link.</summary>
    public int linkCount { get; internal set; }

    public LinkItem linkItem { get; }

    public LinkSecDone linkSecDone { get; }

    public MoveItem moveItem { get; }

    public CheckMapFlush checkMapFlush { get; }

    /// <summary>Whether the player may link now.</summary>
    public bool canClickHandler => Battle.Held == Holds.None;

    internal static ReadOnlySpan<int> Cells => cells.AsSpan();

    internal IBattleShow Show => Battle.Show;

    internal BattleClock Clock => Battle.Clock;

    internal BattleTables Tables => Battle.Tables;

    internal LevelRules Rules => Battle.Rules;

    public static int Key(int row, int column) => ((row + 2) * RowStep) + column + 1;

    public static int Row(int key) => (key / RowStep) - 2;

    public static int Column(int key) => (key % RowStep) - 1;

    public static bool IsOnBoard(int row, int column) => row is >= 0 and < Size && column is >= 0 and < Size;

    internal static int Step(int key, int direction) => key + steps[direction];

    /// <summary>Whether no wall stands between a cell and its neighbour. A diagonal step may go round either corner.</summary>
    internal bool IsOpen(int cell, int direction)
    {
        var (down, up, right, left) = (cell + RowStep, cell - RowStep, cell + 1, cell - 1);
        return direction switch
        {
            0 => hinderDic[down] is null,
            1 => hinderDic[cell] is null,
            2 => hinderColDic[cell] is null,
            3 => hinderColDic[left] is null,
            4 => (hinderDic[down] is null && hinderColDic[down] is null) || (hinderColDic[cell] is null && hinderDic[down + 1] is null),
            5 => (hinderDic[cell] is null && hinderColDic[up - 1] is null) || (hinderColDic[left] is null && hinderDic[left] is null),
            6 => (hinderDic[cell] is null && hinderColDic[up] is null) || (hinderColDic[cell] is null && hinderDic[right] is null),
            _ => (hinderDic[down] is null && hinderColDic[down - 1] is null) || (hinderColDic[left] is null && hinderDic[down - 1] is null),
        };
    }

    /// <summary>An element lies there that no mask keeps out of links.</summary>
    internal bool canLinkMask(int cell) => map[cell] is not null && HinderItem.canMaskLink(maskHDic[cell]);

    // ---- the opening board

    public void initMap()
    {
        foreach (var layer in (ReadOnlySpan<HinderItem?[]>)[hinderDic, hinderColDic, rectHDic, maskHDic, groundHDic, bottomHDic]) Array.Clear(layer);
        Array.Clear(map);
        deadHinder.Clear();
        curSpecailNum = 0;
        moveItem.Clear();
        var level = Rules.Level;
        var layers = new[] { Layer.RowWall, Layer.ColumnWall, Layer.Block, Layer.Mask, Layer.Ground, Layer.Bottom }.Select(layer => Tables.Map(level, layer)).ToArray();
        var elements = Tables.Map(level, Layer.Element);
        for (var row = 0; row < Size; row++)
        {
            for (var column = 0; column < Size; column++)
            {
                if (At(elements, row, column) is { } id) GetEquGO(row, column, id, init: true);
                foreach (var layer in layers)
                    if (At(layer, row, column) is { } obstacle) GetHinderGO(row, column, obstacle, 0);
            }
        }

        specilNumIndex.Clear();
        curNewIndex = 0;
        linkItem.Reset();
        checkMap(resetUpdateIndex: true);
    }

    /// <summary>Lays an element into a cell. An id of an obstacle lays that.</summary>
    public EquItem? GetEquGO(int row, int column, string id, bool init = false)
    {
        if (!Tables.Kinds.TryGetValue(id, out var kind)) throw new KeyNotFoundException($"There is no element {id}.");
        if (kind.Layer != Layer.Element)
        {
            GetHinderGO(row, column, id, 0);
            return null;
        }

        kind = Resolve(kind, init);
        if (kind.Layer != Layer.Element)
        {
            // What falls in can be an obstacle, too.
            GetHinderGO(row, column, kind.Code, 0);
            return map[Key(row, column)];
        }

        if (Rules.curSpecialTargetTypeDic.Contains(kind.Target)) curSpecailNum++;
        return Lay(row, column, kind);
    }

    /// <summary>Lays an obstacle.</summary>
    /// <param name="delayTime">Seconds until it takes hold of the element that lies there.</param>
    public HinderItem GetHinderGO(int row, int column, string id, double delayTime)
    {
        var kind = Tables.Kinds[id];
        var cell = Key(row, column);
        if (Rules.curSpecialTargetTypeDic.Contains(kind.Target)) curSpecailNum++;
        var obstacle = new HinderItem(kind) { posx = column, posy = row };
        TableOf(kind.Layer)![cell] = obstacle;
        if (map[cell] is not { } covered)
        {
            // What rides, or comes from above, needs a carrier.
            if (kind.Rides || row < 0) MakeCarrier(Lay(row, column, Tables.Kinds["1"]), kind);
        }
        else if (kind.Layer == Layer.Block)
        {
            Clock.After(delayTime, () =>
            {
                if (map[covered.Cell] != covered) return;

                if (kind.Rides) MakeCarrier(covered, kind);
                else Vanish(covered);
            });
        }
        else if (kind.Layer == Layer.Mask && !kind.IsClosed)
        {
            covered.universalUseTime += kind.Blood;
        }

        Show.Place(obstacle);
        return obstacle;
    }

    // ---- pieces come and go

    internal HinderItem?[]? TableOf(Layer layer) => layer switch
    {
        Layer.RowWall => hinderDic,
        Layer.ColumnWall => hinderColDic,
        Layer.Block => rectHDic,
        Layer.Mask => maskHDic,
        Layer.Ground => groundHDic,
        Layer.Bottom => bottomHDic,
        _ => null,
    };

    /// <summary>Makes an element something else, where it lies.</summary>
    internal void Become(EquItem element, string id)
    {
        element.setInfo(Tables.Kinds[id]);
        Show.Change(element);
    }

    /// <summary>Takes an element off the board at once.</summary>
    internal void Vanish(EquItem element)
    {
        Remove(element);
        Show.Vanish(element, 0);
    }

    /// <summary>Takes an element out of the tables; what shows it leaves in its own time.</summary>
    internal void Remove(EquItem element)
    {
        if (map[element.Cell] == element) map[element.Cell] = null;
        moveItem.Stop(element);
        if (element.state != EquState.Gone && !element.IsBooked && Rules.curSpecialTargetTypeDic.Contains(element.targetType)) curSpecailNum--;
        element.state = EquState.Gone;
    }

    internal void addToDeadHinderDic(string target_type, int hurtNum)
    {
        if (target_type.Length > 0) deadHinder[target_type] = deadHinder.GetValueOrDefault(target_type) + hurtNum;
    }

    internal void checkMap(bool resetUpdateIndex) => checkMapFlush.checkMap(resetUpdateIndex);

    internal void cancelCheckMoveEqu() => Show.StopHint();

    private static string? At(IReadOnlyList<IReadOnlyList<string>> layer, int row, int column) =>
        row < layer.Count && column < layer[row].Count && !HinderItem.IsNothing(layer[row][column]) ? layer[row][column] : null;

    private EquItem Lay(int row, int column, PieceKind kind)
    {
        var element = new EquItem { posx = column, posy = row };
        element.setInfo(kind);
        map[element.Cell] = element;
        Show.Place(element);
        return element;
    }

    private void MakeCarrier(EquItem element, PieceKind kind)
    {
        if (Rules.curSpecialTargetTypeDic.Contains(element.targetType)) curSpecailNum--;
        element.Carry(kind);
        Show.Change(element);
    }

    /// <summary>What a random id stands for this time.</summary>
    private PieceKind Resolve(PieceKind kind, bool init)
    {
        if (kind.Code == EquItem.SuiJi_ID)
        {
            kind = Tables.Of(Family.Ball, RandomColor());
            if (!init)
            {
                if (specilNumIndex.Count > 0 && curNewIndex >= specilNumIndex[0] && Rules.RefillSpecials.Length > 0)
                {
                    kind = Tables.Kinds[Rules.RefillSpecials[Battle.Dice.Next(Rules.RefillSpecials.Length)]];
                    specilNumIndex.RemoveAt(0);
                }

                if (Battle.IsTower) kind = TowerGift(kind);
            }
        }

        if (kind.Code == EquItem.Special_SuiJi_ID) kind = Tables.Of(Family.Special, RandomColor());
        if (kind.Code == EquItem.XiangYu_SuiJi_ID) kind = Tables.Of(Family.Cake, RandomColor());
        // Five ids of four letters, with one letter between.
        if (kind.Row.Color is { Length: >= 24 } ids) kind = Tables.Kinds[ids.Substring((RandomColor() - 1) * 5, 4)];
        return kind;
    }

    /// <summary>In the tower now and then something better falls in.</summary>
    private PieceKind TowerGift(PieceKind kind)
    {
        const int ColorChangeShare = 20;
        if (Battle.Dice.Next(100) < ColorChangeShare) kind = Tables.Of(Family.Changing, RandomColor());
        if (linkItem.pkTaskSuperEquFlag) kind = Tables.Kinds[EquItem.Super_ID];
        if (linkItem.pkTaskSuperSuperEquFlag) kind = Tables.Kinds[EquItem.SuperSuper_ID];
        linkItem.pkTaskSuperEquFlag = linkItem.pkTaskSuperSuperEquFlag = false;
        return kind;
    }

    // ---- colours by the level's weights

    internal int RandomColor()
    {
        var drawn = Battle.Dice.Next(100);
        var sum = 0;
        for (var color = 1; color <= 5; color++)
        {
            sum += Rules.equAppearRate[color - 1];
            if (drawn < sum) return color;
        }

        return 1;
    }

    /// <summary>Another colour; where the level has but one, that.</summary>
    internal int RandomColorBut(int not)
    {
        const int MostTries = 20;
        for (var i = 0; i < MostTries; i++)
            if (RandomColor() is var color && color != not) return color;

        return not is >= 1 and <= 5 ? not : 1;
    }

    /// <summary>Draws some items of a list: the first ones after a shuffle.</summary>
    internal void Shuffle<T>(List<T> items, int count = 0)
    {
        if (count <= 0 || count > items.Count) count = items.Count;
        for (var i = 0; i < count; i++)
        {
            var j = Battle.Dice.Next(items.Count);
            (items[i], items[j]) = (items[j], items[i]);
        }

        items.RemoveRange(count, items.Count - count);
    }
}
