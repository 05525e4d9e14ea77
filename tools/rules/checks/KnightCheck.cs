/*
 * Checks the tables around the knights by their codes. The first loop asks for each knight's skin,
 * daily lines, thanks and theater rows, the second looks at the skins themselves, and the last
 * finds rows that name an unknown knight. Lines is the shared test for daily lines that are there
 * from the beginning.
 */
namespace Orvane.Rules;

/// <summary>Everything that screens look up for each knight and skin.</summary>
internal static class KnightCheck
{
    private const string Goddess = "GG001";
    private const string Light = "1";
    private const string CutIn = "2";

    public static void Run(RuleSources sources, Report report)
    {
        var skins = sources["knight_skin"];
        // A lookup gives an empty group for a code without lines, so such a knight is reported
        // below instead of stopping the run.
        var lines = sources["daily_dialogue"].ToLookup(row => row["Knight_code"]);
        foreach (var knight in sources["knight"])
        {
            var code = knight["Knight_code"];
            if (code != Goddess && (code.Length != 8 || !code.StartsWith("SKBoy", StringComparison.Ordinal))) report.Error(knight, "Knight_code", $"{code} is no SKBoy with three digits");
            if (!skins.Exists(skin => skin["Skin_code"] == code)) report.Error(knight, "Knight_code", $"{code} has no skin of that name");

            // The goddess needs this line whatever her type, and it is the only daily line asked
            // of her: the checks after the next step are for the others.
            if (code == Goddess || knight["Diagrams_type"] != Light) Lines(knight, [CutIn], lines[code], report);
            if (code == Goddess) continue;

            // Daily, thanked, met for the first time, met again, and the hum of his talks.
            Lines(knight, ["0", "1", "3", "5", "6"], lines[code], report);
            var ids = lines[code].Select(line => line["Id"]).ToHashSet();
            // A gift may name several knights, parted by ";". Each gift for this one needs a line
            // with the id CODE_GIFTCODE, and CODE_Gift and CODE_Voice are needed even if no gift
            // names him.
            foreach (var thanks in sources["gift"].Where(gift => gift["Knight_code"].Split(';').Contains(code)).Select(gift => $"{code}_{gift["Gift_code"]}").Append($"{code}_Gift").Append($"{code}_Voice").Where(id => !ids.Contains(id)))
                report.Error(knight, "Knight_code", $"{thanks} is missing among the daily lines");

            // Two rows for one stage are as wrong as none.
            foreach (var stage in (string[])["1", "2", "3", "4"])
                if (sources["small_theater"].Count(row => row["Knight_code"] == code && row["Level"] == stage) != 1) report.Error(knight, "Knight_code", $"{code} needs exactly one row for theater {stage}");
        }

        var codes = sources["knight"].Select(knight => knight["Knight_code"]).ToHashSet();
        foreach (var skin in skins)
        {
            if (!codes.Contains(skin["Role_code"])) report.Error(skin, "Skin_code", $"{skin["Skin_code"]} begins with no knight's code");
            // An empty price is allowed. Otherwise it has a single entry such as "brand:30", and
            // no other currency passes.
            if (skin["Exchange_need"] is { Length: > 0 } price && (price.Split(':') is not ["brand", var count] || !int.TryParse(count, out _))) report.Error(skin, "Exchange_need", $"\"{price}\" is not brand:count");
            if (!int.TryParse(skin["Effect"], out _)) report.Error(skin, "Effect", "is a number");
        }

        // An empty cell splits into one empty code, so it is reported like an unknown knight.
        foreach (var (table, column) in ((string, string)[])[("gift", "Knight_code"), ("dialogue", "Knight_code"), ("daily_dialogue", "Knight_code"), ("small_theater", "Knight_code")])
            foreach (var row in sources[table])
                foreach (var code in row[column].Split(';').Where(code => !codes.Contains(code)))
                    report.Error(row, column, $"There is no knight {code}");
    }

    /// <summary>
    /// Reports each type on its own, so a knight without lines gets one error for every type asked
    /// for.
    /// </summary>
    private static void Lines(Row knight, string[] types, IEnumerable<Row> lines, Report report)
    {
        // Lines that wait for a talk don't help a player who has just met him.
        foreach (var type in types.Where(type => !lines.Any(line => line["Type"] == type && line["Unlock_need"] is "" or "0")))
            report.Error(knight, "Knight_code", $"{knight["Knight_code"]} has no daily line of type {type} from the beginning");
    }
}
