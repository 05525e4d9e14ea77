/*
 * Walks the roads asked for, or all of them, each with a traveller of its own. Unknown names end
 * the run with 2 before any road starts. A road whose stop is not reached is counted and the
 * others still go, which makes the exit code 1.
 */
using Orvane.Tour;
using Orvane.World;

// tour FOLDER [road or stop …]: plays the real program and saves a picture of each stop.
if (args.Length == 0)
{
    Console.Error.WriteLine($"tour FOLDER [{string.Join(" | ", Roads.All.Keys)}]");
    return 2;
}

var wanted = args.Length > 1 ? args[1..] : ["all"];
var unknown = wanted.Except(["all", "short", .. Roads.All.Keys, .. Roads.All.Values.SelectMany(static road => road.Stops)]).ToArray();
if (unknown.Length > 0)
{
    Console.Error.WriteLine($"There is no road or stop {string.Join(", ", unknown)}.");
    return 2;
}

var failures = 0;
foreach (var (name, road) in Roads.All)
{
    var isWhole = wanted.Contains("all") || wanted.Contains(name) || (wanted.Contains("short") && road.IsShort);
    // An empty list stands for the whole road, so a road without any wanted stop has to be skipped
    // below. Asking for "login" walks accounts with that one stop.
    var stops = isWhole ? [] : road.Stops.Intersect(wanted).ToArray();
    if (!isWhole && stops.Length == 0) continue;

    using var traveller = new Traveller(args[0], name, road.Width, road.Height, road.Guest, road.World with { GuideStep = road.IsGuided ? 0 : WorldSettings.LastGuideStep }, road.Date) { Only = stops };
    try
    {
        road.Walk(traveller);
        Console.WriteLine($"{name}: {traveller.Stops} stops");
    }
    catch (StopNotReachedException error)
    {
        failures++;
        traveller.Stop("lost");
        Console.Error.WriteLine($"{name}: {error.Message}");
    }
}

return failures > 0 ? 1 : 0;
