/*
 * Builds a playable battle from text drawings, lets a test play it, and prints the board as text
 * again. The constructor turns the drawings into the maps and tables that the battle reads, and
 * starts it unless told not to. A test then links cells with Link, which plans and releases but
 * lets no time pass, and calls Rest or the clock itself to see what follows. The drawing
 * properties go back through the same sign tables, so a layer can be compared with a string in the
 * shape of the elements first drawn.
 */
namespace Orvane.Game.Tests.Board;

/// <summary>
/// A battle on a small board, written as text: rows from the top, joined by "/", one sign a cell. What isn't drawn is rock. Only wind (5)
/// falls in from above, so that what was drawn can be told from what is new.
/// </summary>
internal sealed class TestBoard
{
    /// <summary>
    /// Has no lives and can't fall. Map lays it on every cell outside the drawn elements, so the
    /// field ends where the drawing ends.
    /// </summary>
    private const string Rock = "3999";

    // Crystals have 9 lives here, so that some are left after a long link.
    private static readonly Dictionary<char, string> elementSigns = new()
    {
        ['1'] = "1", ['2'] = "2", ['3'] = "3", ['4'] = "4", ['5'] = "5", ['S'] = "6", ['A'] = "7", ['T'] = "9", ['a'] = "11", ['b'] = "12",
        ['f'] = "1001", ['g'] = "1002", ['k'] = "1007", ['l'] = "1008", ['p'] = "3185", ['q'] = "3186", ['E'] = "3180", ['v'] = "4101",
    };

    /// <summary>
    /// Read both ways, from sign to code by Map and from code to sign by SignOf, so a code may
    /// stand here only once. In a printed layer a "2" can be the rune or an obstacle that has taken
    /// two hits.
    /// </summary>
    private static readonly Dictionary<char, string> obstacleSigns = new()
    {
        ['#'] = Rock, ['i'] = "3051", ['J'] = "3053", ['w'] = "3122", ['s'] = "3103", ['m'] = "3205", ['F'] = "3121", ['+'] = "3060", ['P'] = "3063", ['M'] = "3064", ['H'] = "3065", ['Q'] = "3066", ['Z'] = "3067",
        ['r'] = "3031", ['R'] = "3032", ['n'] = "3041", ['N'] = "3042", ['t'] = "3006", ['u'] = "3007", ['2'] = "3071", ['o'] = "3021", ['O'] = "3024",
    };

    /// <summary>
    /// Shared by all boards, so a test must not change an entry. The first block makes six kinds
    /// for each of the five colours: colour 3 gives the elements 3, 13, 1003, 1009 and 3187 and the
    /// stone 3202. A code that a drawing, a skill or a "Relive_id" names needs its entry here.
    /// </summary>
    private static readonly List<RuleConf_hinder> kinds =
    [
        .. Enumerable.Range(1, 5).SelectMany(static color => new[]
        {
            Element($"{color}", $"{color}"), Element($"{10 + color}", $"{color}", "teshu"), Element($"{1000 + color}", $"{color}", "guoshi"),
            Element($"{1006 + color}", $"{color}", skill: "3004"), Element($"{3184 + color}", $"{color}", "xiangyu", clear: "7"),
            Obstacle($"{3199 + color}", "4", "1", clear: "2", falls: "1", effect: "shihua2"),
        }),
        Element("6", "0"), Element("7", "0"), Element("8", "0"), Element("9", "0"), Element("16", "0", "teshu"),
        Element("3180", "0", clear: "6"), Element("4101", "1", "huifu", blood: "9"),
        Obstacle(Rock, "4", "0", falls: "0"),
        Obstacle("3010", "1", "3"), Obstacle("3011", "2", "3"),
        Obstacle("3051", "4", "1", clear: "2"), Obstacle("3053", "4", "3", clear: "2"), Obstacle("3103", "4", "1", clear: "2", falls: "1"),
        Obstacle("3122", "0", "0", "xialuo", falls: "1", collected: "1"), Obstacle("3121", "4", "1", "grow", clear: "2"),
        Obstacle("3205", "4", "2", clear: "2"), new() { Code = "3060", Type = "4", Blood = "1", Clear_type = "2", Skill_id = "3001", Effect = "5" },
        new() { Code = "3063", Type = "4", Blood = "1", Clear_type = "2", Target_type = "grow", Relive_id = "3053" },
        new() { Code = "3064", Type = "4", Blood = "2", Skill_id = "3006" }, new() { Code = "3065", Type = "4", Blood = "0", Skill_id = "3007" },
        new() { Code = "3066", Type = "5", Blood = "1", Clear_type = "1", Can_link = "1", Relive_id = "3032" }, new() { Code = "3067", Type = "5", Blood = "1", Can_link = "1", Skill_id = "3006" },
        Obstacle("3031", "5", "1", clear: "1", links: "1"), Obstacle("3032", "5", "2", clear: "1", links: "1"),
        Obstacle("3041", "5", "1", clear: "2"), Obstacle("3042", "5", "1", clear: "2", falls: "0"),
        Obstacle("3006", "6", "1"), Obstacle("3007", "6", "2"), new() { Code = "3071", Type = "6", Blood = "0", Color = "2", Clear_type = "8", Target_type = "fuwen" },
        new() { Code = "3021", Type = "7", Sprite_name = "1x1", Target_type = "zuidiceng" }, new() { Code = "3024", Type = "7", Sprite_name = "2x2", Target_type = "zuidiceng" },
    ];

    /// <summary>
    /// Gives the printed layers their shape: whatever lies outside the first drawing of the
    /// elements is left out.
    /// </summary>
    private readonly string drawn;

    /// <summary>
    /// Only the elements are required. Foes are split at blanks, so "300 500:2" makes foe0 with 300
    /// hit points and foe1 with 500 that colour 2 can't hurt. The default goal asks for nine of
    /// type "m6", the type all foes here have, so a few can fall without ending the battle.
    /// </summary>
    public TestBoard(
        string elements, string blocks = "", string masks = "", string ground = "", string bottom = "", string walls = "", string goals = "m6:9",
        int moves = 20, string skill = "", string extra = "", string foes = "", string foeSkill = "", string specials = "", string rule = "",
        string colours = "0,0,0,0,100", string stars = "1,2,3", int seed = 1, IBattleShow? show = null, bool begins = true, bool isTower = false, BattleGuide? guide = null)
    {
        drawn = elements;
        // The names foe0, foe1 and so on are counted from the same split as the "Enemy_id" values
        // below. Both must skip empty parts alike, or the level would name foes that the table
        // doesn't have.
        var level = new RuleConf_road_level
        {
            Finish_condition = goals, Max_step = $"{moves}", Power_ball = colours, Special_item = specials, Special_item_rule = rule, Star_mark = stars,
            Monster = string.Join(';', foes.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static (_, i) => $"foe{i}")),
        };
        // Each foe points to the code "skill" and gains 10 power a round, whether or not a skill
        // is given. The skill table is set only if foeSkill has exactly three parts, so the empty
        // default leaves it alone.
        var rules = new RuleModelVO
        {
            Conf_road_levels = [level],
            Conf_hinders = kinds,
            Conf_activity_levels = [new() { Level_code = 1, Enemy = level.Monster }],
            // "hit points", and behind ":" the colour that can't hurt.
            Conf_enemys = [.. foes.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select((foe, i) => new RuleConf_enemy
            {
                Enemy_id = $"foe{i}", Enemy_type = "m6", Hp = foe.Split(':')[0], Immuneattr = foe.Split(':').ElementAtOrDefault(1), Skill_id = "skill", Round_add_power = "10",
            })],
        };
        // "obstacle;number;cost"
        if (foeSkill.Split(';') is [var id, var number, var cost]) rules.Conf_enemy_skills = [new() { Skill_id = "skill", Hinder_id = id, Hinder_num = number, Cost_power = cost }];

        // Blocks alone are measured by the elements. With elements "11/1" the cell 11 becomes rock
        // while 10 stays open, even if no blocks are drawn. All maps have the key 1, which is also
        // the number handed to the battle below.
        var maps = new MapInfoVO
        {
            EquMap = Map(elements, elementSigns, "0"),
            RectHinderMap = Map(blocks, obstacleSigns, Rock, elements),
            MaskHinderMap = Map(masks, obstacleSigns, "0"),
            GroundMap = Map(ground, obstacleSigns, "0"),
            BottomMap = Map(bottom, obstacleSigns, "0"),
            HinderMap = Walls(walls, '-', "3010"),
            HinderColMap = Walls(walls, '|', "3011"),
        };
        // All five fighters have the value 100 and the same skills, whatever their slot. The enemy
        // tests count on this: three plain balls make a blow of 300.
        var party = Enumerable.Range(1, 5).Select(slot => new Fighter($"{slot}", $"{slot}", $"{slot}_0", 100, Skill.Read(skill), ExtraSkill.Read(extra), HasCutIn: false)).ToArray();
        Battle = new Battle(new BattleTables(rules, maps), 1, party, seed, show ?? new UnseenBattle(), isTower) { Guide = guide ?? new BattleGuide() };
        // Without the start a test gets the battle as it was built, and has to call Begin and
        // resetEnemy itself if it needs them.
        if (!begins) return;

        Battle.Begin();
        Battle.Enemies.resetEnemy();
    }

    public Battle Battle { get; }

    public LevelManager Board => Battle.Board;

    /// <summary>The elements as they are drawn; "*" carries an obstacle.</summary>
    public string Elements => Draw(cell => Board.map[cell] is { } element ? SignOf(elementSigns, element.equId) : '.');

    /// <summary>
    /// An obstacle with two lives that has been hit once prints as "1". Its own sign shows while it
    /// is unhit, and again once no lives are left.
    /// </summary>
    public string Blocks => Draw(Board.rectHDic);

    public string Masks => Draw(Board.maskHDic);

    public string Ground => Draw(Board.groundHDic);

    /// <summary>What has been cleared and not been told to the goals yet.</summary>
    public string Cleared => string.Join(' ', Board.deadHinder.OrderBy(static entry => entry.Key, StringComparer.Ordinal).Select(static entry => $"{entry.Key}:{entry.Value}"));

    /// <summary>Cells that the planned blasts hit; behind ":" how often, if not once.</summary>
    public string Marked => string.Join(' ', Board.linkItem.explosionIcons.Where(static icon => icon.Value.hurtNum > 0).OrderBy(static icon => icon.Key)
        .Select(static icon => Name(icon.Key) + (icon.Value.hurtNum > 1 ? $":{icon.Value.hurtNum}" : "")));

    /// <summary>Row and column, as "34".</summary>
    public static int Cell(string name) => LevelManager.Key(name[0] - '0', name[1] - '0');

    public static string Name(int cell) => $"{LevelManager.Row(cell)}{LevelManager.Column(cell)}";

    /// <summary>
    /// The cell must hold an element: an empty one gives null in spite of the return type, and the
    /// caller fails on first use.
    /// </summary>
    public EquItem At(string name) => Board.map[Cell(name)]!;

    /// <summary>Presses the first cell and goes on to the others.</summary>
    /// <returns>How many have joined, up to the first that doesn't.</returns>
    public int Draw(string path)
    {
        var cells = path.Split(' ').Select(Cell).ToArray();
        // A refused first cell ends it with 0, and no drag is tried. After that TakeWhile stops at
        // the first refusal, so "00 01 07 02" gives 2 if 07 can't join, and 02 is never tried.
        if (!Board.linkItem.Press(cells[0])) return 0;

        return 1 + cells.Skip(1).TakeWhile(Board.linkItem.Drag).Count();
    }

    /// <summary>Links and lets go. Nothing falls before time goes on.</summary>
    public void Link(string path)
    {
        // The drawing happens inside this assertion, and every cell has to join. A path that
        // breaks off halfway fails here and not later as a puzzling board.
        Assert.Equal(path.Split(' ').Length, Draw(path));
        Assert.True(Board.linkItem.Release());
    }

    /// <summary>Lets a planned hit come true.</summary>
    public void Blast(string name, int hits)
    {
        // Place only notes the hits, with the same cell as start and target. They have to be noted
        // before linkObjDeal deals them out, and linkEndClear comes last because the dealing still
        // needs them.
        Board.linkItem.Place(Cell(name), Cell(name), 1, hits, isHidden: false, ExplosionIcon.Arrow, ExplosionIcon.Target);
        Board.linkObjDeal(isExtra: true);
        Board.linkItem.linkEndClear();
    }

    /// <summary>Lets everything come that follows from the last move, but no shuffle.</summary>
    public void Rest()
    {
        // The holds are asked before the clock, so no step is taken once the board is at rest. A
        // complete battle that isn't won yet goes on, as a later blow may still win it. The loop
        // also ends when the clock has nothing left to do.
        while ((Battle.IsHeld(Holds.Link | Holds.Blow | Holds.EnemySkill | Holds.Prop) || (Battle.complete && !Battle.IsWon)) && Battle.Clock.Next()) { }
    }

    /// <summary>The board falls and fills up.</summary>
    public void Fall()
    {
        // The hold comes first because Rest runs only while something is held; without it Rest
        // could return before the fall is over.
        Battle.Hold(Holds.Link);
        Board.move();
        Rest();
    }

    private static RuleConf_hinder Element(string code, string color, string goal = "", string clear = "", string skill = "", string blood = "") =>
        new() { Code = code, Color = color, Target_type = goal, Clear_type = clear, Skill_id = skill, Blood = blood };

    /// <summary>
    /// In the table above the layer is 1 or 2 for walls, 4 for blocks, 5 for masks, 6 for the
    /// ground and 7 for the bottom; only 3122 has 0. Values left out stay empty strings.
    /// </summary>
    private static RuleConf_hinder Obstacle(
        string code, string layer, string blood, string goal = "", string clear = "", string falls = "", string links = "", string collected = "", string effect = "") =>
        new() { Code = code, Type = layer, Blood = blood, Target_type = goal, Clear_type = clear, Can_fall = falls, Can_link = links, Can_collect = collected, Effect = effect };

    /// <summary>
    /// A code without a sign gives "*" instead of an exception, so a board with unexpected kinds
    /// can still be printed and compared.
    /// </summary>
    private static char SignOf(Dictionary<char, string> signs, string code) => signs.FirstOrDefault(sign => sign.Value == code, new('*', "")).Key;

    /// <summary>
    /// Always fills the whole square of LevelManager.Size. A cell outside the size gets the undrawn
    /// code, and one inside it that is "." or missing from the drawing gets "0". Rows may differ in
    /// length, so "//r" sets only the cell 20. A sign that the table doesn't know throws.
    /// </summary>
    private static Dictionary<int, List<List<string>>> Map(string drawing, Dictionary<char, string> signs, string undrawn, string? size = null)
    {
        var (rows, sizes) = (drawing.Split('/'), (size ?? drawing).Split('/'));
        return new() { [1] = [.. Enumerable.Range(0, LevelManager.Size).Select(row => Enumerable.Range(0, LevelManager.Size).Select(column =>
            row >= sizes.Length || column >= sizes[row].Length ? undrawn
            : row < rows.Length && column < rows[row].Length && rows[row][column] != '.' ? signs[rows[row][column]] : "0").ToList())] };
    }

    /// <summary>
    /// Looks for the side, row and column as one piece of text: "-12 |03" puts a 3010 at row 1,
    /// column 2 and a 3011 at row 0, column 3. Naming a wall twice changes nothing.
    /// </summary>
    private static Dictionary<int, List<List<string>>> Walls(string walls, char side, string code) => new()
    {
        [1] = [.. Enumerable.Range(0, LevelManager.Size).Select(row => Enumerable.Range(0, LevelManager.Size).Select(column => walls.Contains($"{side}{row}{column}") ? code : "0").ToList())],
    };

    /// <summary>Signs; a digit for the hits that something has taken.</summary>
    private string Draw(HinderItem?[] layer) =>
        Draw(cell => layer[cell] is not { } obstacle ? '.' : obstacle is { getAttack: > 0, hp: > 0 } ? (char)('0' + obstacle.getAttack) : SignOf(obstacleSigns, obstacle.info.Code));

    private string Draw(Func<int, char> sign) =>
        string.Join('/', drawn.Split('/').Select((line, row) => string.Concat(line.Select((_, column) => sign(LevelManager.Key(row, column))))));
}
