namespace Orvane.Rules;

/// <summary>
/// Where a pointing hand shows the links of a level, they have to be possible after everything that falls in between. The setting
/// "lesson" holds them: cells by row and column, a "*" before the one on which a skill ball has just been put.
/// </summary>
internal static class LessonCheck
{
    private const int LinkForSkillBall = 8;
    private const string Eater = "6";
    private const string Cake = "7";
    private static readonly string[] plain = ["1", "2", "3", "4", "5"];

    public static void Run(LevelFile level, Board board, Report report)
    {
        if (level["lesson"].Length == 0) return;

        if (Place.All.Any(place => board.Ids(place).Any(id => board.Pieces.GetValueOrDefault(id)?["Type"].Length > 0))) Say("needs a board without obstacles");
        if (level["specials"].Length > 0) Say("needs a refill without special balls");

        // New balls are unknown: nobody may be told to link them.
        var balls = Place.All.ToDictionary(place => place, place => (string?)board.Element(place));
        var mayHaveChanged = false;
        foreach (var link in level["lesson"].Split(',', StringSplitOptions.TrimEntries))
        {
            var cells = new List<Place>();
            foreach (var word in link.Split(' '))
            {
                if (word.TrimStart('*') is not [>= '0' and <= '7' and var row, >= '0' and <= '7' and var column])
                {
                    Say($"\"{word}\" is no cell");
                    return;
                }

                cells.Add(new Place(row - '0', column - '0'));
                if (word[0] == '*') (balls[cells[^1]], mayHaveChanged) = ("9", false);
            }

            Try(cells, link);
            Take(cells);
            mayHaveChanged |= cells.Count >= LinkForSkillBall;
        }

        void Try(List<Place> cells, string link)
        {
            if (cells.Count < 3) Say($"\"{link}\" is too short");
            if (cells.Zip(cells.Skip(1)).Any(step => !board.AreNeighbours(step.First, step.Second)) || cells.Distinct().Count() < cells.Count) Say($"\"{link}\" is no way from cell to cell");

            var pieces = cells.Select(cell => balls[cell] is { } id ? board.Pieces.GetValueOrDefault(id) : null).ToArray();
            if (pieces.Any(piece => piece is null || piece["Code"] == "8")) Say($"\"{link}\" leads over a ball that may have any colour");
            else if (pieces.Select(piece => piece!["Color"]).Where(colour => colour != "0").Distinct().Count() > 1) Say($"\"{link}\" has more than one colour");
            else if (pieces.Any(piece => piece!["Clear_type"] == Cake) && pieces[0]!["Clear_type"] != Eater) Say($"\"{link}\" reaches a cake without 穆穆");
            else if (mayHaveChanged && pieces.Any(piece => plain.Contains(piece!["Code"]))) Say($"\"{link}\" leads over a ball that may have become a skill ball");
        }

        // The eater goes where the link ends; a crystal stays until it is full.
        void Take(List<Place> cells)
        {
            var eater = balls[cells[0]] is { } first && board.Pieces[first]["Clear_type"] == Eater ? first : null;
            foreach (var cell in cells.Where(cell => balls[cell] is not { } id || board.Pieces[id]["Target_type"] != "huifu")) balls[cell] = "";
            if (eater is not null) balls[cells[^1]] = eater;

            for (var column = 0; column < LevelFile.Size; column++)
            {
                var left = Enumerable.Range(0, LevelFile.Size).Select(row => balls[new Place(row, column)]).Where(ball => ball != "").ToList();
                while (left.Count < LevelFile.Size) left.Insert(0, null);
                for (var row = 0; row < LevelFile.Size; row++) balls[new Place(row, column)] = left[row];
            }
        }

        void Say(string text) => report.Error(level.Name, level.LineOf("lesson"), "lesson", text);
    }
}
