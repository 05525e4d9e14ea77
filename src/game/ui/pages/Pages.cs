using Orvane.Engine;

namespace Orvane;

/// <summary>The pages of the main scene, known by the names of their mediators.</summary>
public static class Pages
{
    public const string Main = MainMediator.NAME;
    public const string Adventure = myspace.AdventureMediator.NAME;
    public const string KnightOverview = "KnightOverviewMediator";
    public const string Knight = "KnightMediator";
    public const string Goddess = "GoddessMediator";
    public const string Gate = "WarpGateMediator";
    public const string Shop = "ShopMediator";
    public const string Date = "SDateMediator";
    public const string CreatePlayer = "CreatePlayerMediator";

    private static readonly IReadOnlyDictionary<string, Page> all = new Dictionary<string, Page>(StringComparer.Ordinal)
    {
        [Main] = new(nameof(PageManager.GoToMain)) { IsMadeAtStart = true, Steps = [new(Notices.CreateMainUI, static () => new CreateMainCommand())] },
        [Date] = new(nameof(PageManager.GoToDate)) { HasBars = false, IsMadeAtStart = true, Steps = [new(Notices.CreateDate, static () => new CreateDateCommand())] },
        [Gate] = new(nameof(PageManager.GoToGate)) { HasBars = false, IsMadeAtStart = true, Steps = [new(Notices.CreateWarpGate, static () => new CreateWarpGateCommand())] },
        [Shop] = new(nameof(PageManager.GoToShop)) { HasBars = false, IsMadeAtStart = true, Steps = [new(Notices.CreateShop, static () => new CreateShopCommand())] },
        [KnightOverview] = new(nameof(PageManager.GoToKnight))
        {
            Steps =
            [
                new(Notices.CreateKnightOverview, static () => new CreateKnightOverviewCommand()),
                new(Notices.CreateKnight, static () => new CreateKnightCommand()),
            ],
        },
        [Knight] = new(nameof(PageManager.GoToKnight)),
        [Goddess] = new(nameof(PageManager.GoToGoddess)) { Steps = [new(Notices.CreateGoddess, static () => new CreateGoddessCommand())] },
        [Adventure] = new(nameof(PageManager.GoToMain)),
        [CreatePlayer] = new(null) { Steps = [new(Notices.CreateCreatePlayer, static () => new CreateCreatePlayerCommand())] },
    };

    /// <summary>What makes a page: a notification and the command behind it.</summary>
    public sealed record Step(Notice Notice, Func<Command> Make);

    /// <param name="Button">The one of the lower bar that is lit while the page shows.</param>
    public sealed record Page(string? Button)
    {
        /// <summary>The two bars stay while it shows.</summary>
        public bool HasBars { get; init; } = true;

        /// <summary>It stands before anybody goes there; the others are made at their first visit.</summary>
        public bool IsMadeAtStart { get; init; }

        public IReadOnlyList<Step> Steps { get; init; } = [];
    }

    public static IEnumerable<Page> AtStart => all.Values.Where(static page => page.IsMadeAtStart);

    public static Page? Find(string name) => all.GetValueOrDefault(name);
}
