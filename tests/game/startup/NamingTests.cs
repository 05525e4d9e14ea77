/*
 * Takes a player without a character through CreatePlayerUI, with a Peer as the game server. It
 * checks random names, typing and the length limit, then has the first request refused and the
 * second accepted, because the name may be stored only after acceptance.
 */
using System.Numerics;
using Orvane.Engine;
using Orvane.Game.Tests.Net;

namespace Orvane.Game.Tests.Startup;

public sealed class NamingTests
{
    [Fact]
    public void A_name_counts_when_the_server_has_taken_it()
    {
        using var server = new Peer();
        Types.Register(typeof(GM).Assembly);
        Scene.Load(Config.SceneName.main);
        server.Connect();
        server.Until(static () => Scene.Find("UI") is not null && !GameManager.HasCharacter);
        PageManager.StartCreate();
        server.Until(static () => Scene.Find<CreatePlayerUI>() is { Interactive: true });
        var page = Scene.Find<CreatePlayerUI>()!;
        // The names are random, so many are drawn to catch one outside the limits.
        for (var i = 0; i < 500; i++) Assert.InRange(page.GetRandomName()!.Length, 2, CreatePlayerUI.MaxLength);

        // She may have tapped on through the talk before.
        Hand.Down(new Vector2(Screen.Width / 2f, 40));
        server.Run.Step();
        Hand.Up();
        server.Run.Step();
        Hand.Type("星野");
        server.Run.Step();
        Assert.Equal("星野", page.PlayerName);
        page.PlayerName = "";
        Assert.False(page.BTN_Confirm.IsEnabled);
        page.PlayerName = "一二三四五六七";
        // Leaving the field cuts the name: seven characters become six.
        page.Input_PlayerName.onDeselect.Call();
        Assert.Equal("一二三四五六", page.PlayerName);

        page.BTN_Confirm.Click();
        // The second click comes before the server has answered the first.
        page.BTN_Confirm.Click();
        Assert.Equal(MsgCode.CREATEPLAYER_RQ, server.Read().Code);
        server.Reply(MsgCode.CREATEPLAYER_RQ, success: false, error: "名字已被占用");
        // A refusal must give the page back, or she could not try again.
        server.Until(() => server.Bubbles.Contains("名字已被占用") && page.Interactive);
        Assert.NotEqual("一二三四五六", Config.PersistentData_playerName.Get());

        page.BTN_Confirm.Click();
        Assert.Equal(MsgCode.CREATEPLAYER_RQ, server.Read().Code);
        server.Reply(MsgCode.CREATEPLAYER_RQ, new LogonRP { Result = LogonRP.LoggedOn, Client = new Client { PlayerId = 5, PlayerName = "一二三四五六" } });
        server.Until(static () => Scene.Find<CreatePlayerUI>() is null);
        Assert.Equal("一二三四五六", Config.PersistentData_playerName.Get());
    }
}
