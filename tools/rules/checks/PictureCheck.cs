/*
 * Builds asset names from the cells of the rule tables and warns where the asset list has none
 * that fits. Run walks the tables and hands rows to helpers for pieces, chapters, skins, the shop
 * and talks. These end in Need, Sprite or Figure, which ask assets in different ways and pass a
 * miss on to Say. Say reports through the names kept in told, so the order of the checks decides
 * which row a warning points at.
 */
namespace Orvane.Rules;

/// <summary>Names the pictures, figures and sounds that the tables ask for and nobody has made yet.</summary>
internal sealed class PictureCheck(RuleSources sources, AssetNames assets, Report report)
{
    // Drawn by a skeleton, or by the piece that it turns into.
    private const string Unseen = "touming";
    /// <summary>
    /// Pieces of this Type are looked for under textures/hinderpic, the others under atlas/board.
    /// </summary>
    private const string Bottom = "7";
    private const string LevelPictures = "textures/pkmap";
    private const string MapPictures = "textures/adventure";
    private const string Places = "textures/storymap";

    /// <summary>
    /// Holds the bare names already reported, whatever row or column asked for them. It lives as
    /// long as the instance, so a second Run on the same one would not repeat a warning.
    /// </summary>
    private readonly HashSet<string> told = [];

    /// <summary>
    /// Needs the tables as the recipes leave them: LevelRecipe adds the rows of road_level, and
    /// HinderRecipe turns a "#" in Sprite_name into a colour's number. Run earlier, this would miss
    /// those levels and ask for pictures with "#" in their names.
    /// </summary>
    public void Run()
    {
        foreach (var row in sources["hinder"]) Piece(row);
        foreach (var row in sources["enemy"].DistinctBy(row => (row["Source_name"], row["Skin"])))
            if (!assets.HasLook(row["Source_name"], row["Skin"])) Say(row, "enemies", $"animation/{row["Source_name"]} with the skin {row["Skin"]}");
        foreach (var row in sources["road_level"])
        {
            Need(row, "background", $"{LevelPictures}/{row["Bg"]}");
            // LevelRecipe writes two names here, so chapter 2 gives "barrier2;board2" and each
            // half is looked up by itself.
            foreach (var name in row["Level_bg"].Split(';')) Need(row, "background", $"{LevelPictures}/{name}");
            if (!sources["hinder"].Exists(piece => piece["Code"] == row["Level_range_id"])) Say(row, "background", $"the edge {row["Level_range_id"]} of the table hinder");
        }

        foreach (var row in sources["knight_skin"]) Skin(row);
        foreach (var row in sources["world_map_category"]) Chapter(row);
        foreach (var row in sources["bright_book_cate"].Where(row => row["Cate_code"].Length > 0)) Need(row, "Cate_code", $"{Places}/{row["Cate_code"]}");
        Shop();
        Talks();
    }

    private void Chapter(Row row)
    {
        var number = row["Cate_id"];
        Need(row, "Cate_id", $"{MapPictures}/Wmap{number}");
        Need(row, "Cate_id", $"{MapPictures}/{number}");
        Sprite(row, "Cate_id", $"第{number}章");
    }

    private void Piece(Row row)
    {
        foreach (var name in row["Sprite_name"].Split(';').Where(name => name != Unseen))
        {
            if (row["Type"] != Bottom)
            {
                Need(row, "Sprite_name", $"atlas/board/{name}");
                continue;
            }

            Need(row, "Sprite_name", $"textures/hinderpic/{name}");
            // A bottom piece needs a light as well as its own picture: "1x1" has one to itself,
            // the other sizes share commonLight.
            Need(row, "Sprite_name", name == "1x1" ? "textures/hinderpic/1x1Light" : "textures/hinderpic/commonLight");
        }

        // Find returns the first row with this Target_type, so the comparison lets that row answer
        // for the whole group.
        if (row["Target_type"].Length > 0 && sources["hinder"].Find(other => other["Target_type"] == row["Target_type"]) == row) Need(row, "Target_type", $"atlas/board/{row["Sprite_name"]}");

        // What can be linked has a lit look; cakes are only eaten.
        var isLinked = row["Type"].Length == 0 && row["Color"] is [>= '1' and <= '5'] && row["Clear_type"].Length == 0 && row["Target_type"] != "huifu";
        // The pattern on Color matches exactly one character: "3" passes, while an empty cell or a
        // list such as "1001,1002" doesn't.
        if (isLinked) Need(row, "Sprite_name", $"atlas/board/{row["Sprite_name"]}light");
        if (row["Code"] is [>= '1' and <= '5']) Sprite(row, "Sprite_name", $"immu{row["Sprite_name"]}");
    }

    private void Skin(Row row)
    {
        var code = row["Skin_code"];
        Figure(row, "Skin_code", code);
        // Role_code is filled in by KnightRecipe from the knight whose code the skin's code begins
        // with, so the second choice depends on that recipe.
        Need(row, "Skin_code", Small(code), Small(row["Role_code"])); // a skin without a small figure borrows the owner's
        Need(row, "Skin_code", $"textures/knighthead/{code}");
        Need(row, "Skin_code", $"textures/knight/{code}");
    }

    private void Shop()
    {
        foreach (var row in sources["gift"]) Need(row, "Gift_code", $"textures/item/{row["Gift_code"]}");
        foreach (var row in sources["sales"]) Need(row, "Code", $"textures/item/{row["Code"]}");
        // Any one of the three will do: a picture for this very number in either folder, or one
        // for the code whatever the number.
        foreach (var row in sources["items"]) Need(row, "Code", $"textures/item/{row["Code"]}_{row["Num"]}", $"textures/shop/{row["Code"]}_{row["Num"]}", $"textures/item/{row["Code"]}");
        foreach (var row in sources["exchange"]) Need(row, "Goods_code", $"atlas/goods/{row["Goods_code"]}");
        foreach (var row in sources["pay"])
        {
            Need(row, "Base_num", $"textures/item/{row["Base_num"]}");
            if (row["Give_num"] is not ("" or "0")) Sprite(row, "Give_num", $"送{row["Give_num"]}");
        }
    }

    private void Talks()
    {
        foreach (var row in sources["dialogue"]) Place(row, "Bg");
        foreach (var row in sources["small_theater"]) Place(row, "Bg");
        foreach (var row in sources["story"])
        {
            Place(row, "Bg_name");
            foreach (var column in (string[])["Man_id1", "Man_id2"])
                if (row[column] is not ("" or "0")) Figure(row, column, row[column]);
            if (row["Bgm"] is not ("" or "0")) Need(row, "Bgm", $"sound/{row["Bgm"]}");
        }

        foreach (var row in sources["daily_dialogue"].Where(row => row["Sound"].Length > 0)) Need(row, "Sound", $"sound/{row["Sound"]}");
    }

    /// <summary>
    /// An empty cell and "0" both mean that no picture is wanted, so neither is looked up.
    /// </summary>
    private void Place(Row row, string column)
    {
        if (row[column] is not ("" or "0")) Need(row, column, $"{Places}/{row[column]}");
    }

    private static string Small(string code) => $"animation/q{code}/{code}_A_SkeletonData";

    private void Figure(Row row, string column, string code)
    {
        if (!assets.HasFigure(code)) Say(row, column, $"animation/{code}");
    }

    private void Sprite(Row row, string column, string name)
    {
        if (!assets.HasSprite(name)) Say(row, column, $"sprite {name}");
    }

    /// <summary>
    /// One hit among the names is enough. The warning names the first, so the preferred name goes
    /// there, and at least one has to be passed.
    /// </summary>
    private void Need(Row row, string column, params string[] oneOf)
    {
        if (!oneOf.Any(assets.Has)) Say(row, column, oneOf[0]);
    }

    // Once is enough: a background is missing in twelve levels at a time.
    private void Say(Row row, string column, string name)
    {
        if (told.Add(name)) report.Warning(row, column, $"{name} is missing");
    }
}
