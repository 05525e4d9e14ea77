namespace Orvane.Bench;

/// <summary>How somebody plays. Nobody here pays.</summary>
/// <param name="Hours">Of the day, at which she looks in.</param>
/// <param name="HasFriends">Asks neighbours to be her friends, and gives and takes the daily presents.</param>
internal sealed record Habits(string Name, int[] Hours, bool HasFriends)
{
    public static readonly Habits[] All =
    [
        new("two visits a day, friends", [8, 20], true),
        new("two visits, no friends", [8, 20], false),
        new("one visit, no friends", [20], false),
    ];
}
