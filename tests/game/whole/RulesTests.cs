using Orvane.Game.Tests.Startup;

namespace Orvane.Game.Tests.Whole;

/// <summary>Everybody pays what she reads, whatever the world plays by.</summary>
public sealed class RulesTests
{
    private const string Key = "star_key";

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_there_while_a_friend_changes_prices_reads_the_new_ones(bool isAtTitle)
    {
        using var game = new TestGame(isGuest: true, player: static player => player.Money = 5000).EnterMain();
        var old = Buy(game);
        if (isAtTitle)
        {
            Session.Current.Leave();
            game.RunUntil(static () => Title.IsOpen);
        }

        game.RestartWorld((rules, _) => KeyIn(rules).Price = old + 100);
        if (isAtTitle) Session.Current.Connect("127.0.0.1", game.World.GamePort);
        Title.Follow(game);
        Assert.Equal(old + 100, Buy(game));
    }

    /// <summary>Buys a key for the price that she reads.</summary>
    private static int Buy(TestGame game)
    {
        var (row, money) = (KeyIn(UUPack.RuleData!), game.Player.Money);
        game.Ask<string>(new BuyItemRQ { Id = row.Id, Num = 1 });
        game.RunUntil(() => game.Player.Money != money);
        Assert.Equal(row.Price, money - game.Player.Money);
        return row.Price;
    }

    private static RuleConf_items KeyIn(RuleModelVO rules) => rules.Conf_itemss!.Find(static row => row is { Code: Key, Cost_type: 2 })!;
}
