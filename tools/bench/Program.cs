/*
 * Chooses from the arguments what this process does. Modes that other benches start as child
 * processes, and those with arguments of their own, are tried first and return; after them the
 * first argument selects groups from the table.
 */
using Orvane.Bench;

// These checks must stay ahead of the table, so that a child plays its part and doesn't start
// children itself.
if (args is [StartBench.Child, var kind, var folder])
{
    StartBench.Play(kind, folder);
    return;
}

if (args is [EveningBench.Child])
{
    EveningBench.Play();
    return;
}

if (args is [TapsBench.Name, .. var rest])
{
    TapsBench.Run(rest);
    return;
}

if (args is [TwiceBench.Name, .. var room])
{
    TwiceBench.Run(room);
    return;
}

if (args is [RoomsBench.Child])
{
    RoomsBench.Play();
    return;
}

if (args is [HourBench.Child])
{
    HourBench.Play();
    return;
}

// Figures as "name: value", one a line. A name, or the beginning of one, asks for a group alone.
var wanted = args.Length > 0 ? args[0] : "";
// Needs the full word and is not in the table, so a run of all groups leaves it out.
if (wanted == "levels")
{
    BattleBench.Levels();
    return;
}

if (wanted == "months")
{
    MonthsBench.Run();
    return;
}

foreach (var (name, measure) in new (string, Action)[]
{
    ("frame", FrameBench.Run),
    ("decode", DecodeBench.Run),
    ("list", ListBench.Run),
    ("world", WorldBench.Run),
    ("battles", BattleBench.Run),
    ("cascade", CascadeBench.Run),
    ("knights", KnightsBench.Run),
    ("start", StartBench.Run),
    ("evening", EveningBench.Run),
    ("hour", HourBench.Run),
    ("rooms", RoomsBench.Run),
})
{
    // The match works both ways: "kn" finds knights, and so does the full figure name
    // "knights.ratio".
    if (name.StartsWith(wanted, StringComparison.Ordinal) || wanted.StartsWith(name, StringComparison.Ordinal)) measure();
}
