namespace Orvane.World.Tests;

public sealed class FirstDayTests : IDisposable
{
    private readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_new_player_gets_in_and_hears_what_her_screens_ask_for()
    {
        using var caller = new Caller(world);

        caller.Enter("小兰");

        Assert.Equal((100001, "小兰", 100, 1000), (caller.Player.PlayerId, caller.Player.PlayerName, caller.Player.Money, caller.Player.Gold));
        Assert.Equal(3, caller.Player.Tasks!.Count);
        Assert.Single(caller.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Requests })!);
        Assert.Empty(caller.Ask<List<FriendRP>>(new FriendRQ { Type = FriendRQ.Gifts })!);
        Assert.Single(caller.Ask<List<MessageRP>>(new MessageRQ { Type = MessageRQ.All })!);
        Assert.Equal(32, caller.Ask<KnightAppointmentRP>(new AppointmentRQ { Type = AppointmentRQ.Board })!.Map!.Count);
    }
}
