/*
 * Sorts what the game server sends into pushes, which come unasked, and answers, which belong to a
 * waiting NetCall. MessageReceived is the way in for both: a push is looked up by its CommandName,
 * while an answer first takes its request off the waiting ones, then runs the shared handler for
 * its code and after that the caller's secCall. Apart from two codes that Answer settles itself,
 * refusals and unreadable answers go to Refused, which tells the player, the session and then the
 * caller's errorCall. The constructor fills both tables. A handler that changes cached data does
 * so before it redraws or sends a notice, so that screens find the new values.
 */
using System.Text.Json;
using MessagePack;
using Orvane.Engine;
using Orvane.Protocol;

namespace Orvane;

/// <summary>Hands every message of the game server to those concerned.</summary>
public sealed partial class NetManager
{
    private const string Unreadable = "回信没读出来，请再试一次";

    /// <summary>
    /// Keyed by CommandName. Entries are set through the indexer, so registering a code a second
    /// time replaces the first handler.
    /// </summary>
    private readonly Dictionary<int, Action<Response>> pushes = [];
    /// <summary>
    /// Keyed by ActionCode. A code without an entry is no error: its answer goes to the caller's
    /// secCall alone.
    /// </summary>
    private readonly Dictionary<int, Action<Response>> replies = [];

    public NetManager()
    {
        AddPushes();
        AddReplies();
    }

    /// <summary>Takes one message: a push, or the answer to the oldest request of its code.</summary>
    public void MessageReceived(Response response)
    {
        // An ActionCode below 1 marks a push, which has no request to match. One with an unknown
        // CommandName is dropped silently.
        if (response.ActionCode < 1)
        {
            if (pushes.TryGetValue(response.CommandName, out var push)) push(response);
            return;
        }

        // This has to come before TryTake. Once the result's request were taken out, the real
        // answer to it would find nobody waiting.
        if (IsForGoal(response)) return;

        // The call stays null when no request of this code is waiting; the shared handler runs all
        // the same.
        TryTake(response.ActionCode, out var call);
        try
        {
            Answer(response, call);
        }
        finally
        {
            // Stands in a finally so that Ended hears of the request even when a handler throws.
            // Success is read only now, because Answer sets it to false for an unreadable answer,
            // which then counts as Refused.
            if (call is not null) Ended.Call((call.Request, response.Success ? NetOutcome.Answered : NetOutcome.Refused));
        }
    }

    /// <summary>Nobody waits for the answer to a reached goal. Some servers give one all the same, an empty one, and it must not take the place of the result's.</summary>
    private bool IsForGoal(Response response) => response is { Success: true, Body: null or [] or [MessagePackCode.Nil] }
        && netCallDic.GetValueOrDefault(response.ActionCode) is [{ Request: BattleRQ { Type: BattleRQ.Result } or ActivityBattleRQ { Type: ActivityBattleRQ.Result } }, ..];

    private void Answer(Response response, NetCall? call)
    {
        // For these two codes a refusal is an ordinary result: the notice carries Success as its
        // body, and neither the table of replies nor the bubble in Refused comes into play.
        if (response.ActionCode is MsgCode.CHECKSALES_RQ or MsgCode.CHANGENAME_RQ)
        {
            GM.facade.Send(response.ActionCode == MsgCode.CHECKSALES_RQ ? Notices.DiscountChecked : Notices.NameChanged, response.Success);
            (response.Success ? call?.secCall : call?.errorCall)?.Invoke(response);
            return;
        }

        if (!response.Success)
        {
            // The shared handlers see successful answers only, so they need not look at Success.
            Refused(response, call);
            return;
        }

        Log.Info($"返回{response.ActionCode}");
        try
        {
            // The shared handler goes first, so that the caller's secCall already finds the
            // player's data brought up to date.
            if (replies.TryGetValue(response.ActionCode, out var reply)) reply(response);
            call?.secCall?.Invoke(response);
        }
        catch (ProtocolException error)
        {
            // The exception may come from the shared handler or from secCall. In the second case
            // the caller's errorCall runs after its secCall has begun, so the two don't exclude
            // each other.
            Log.Error($"The answer to {response.ActionCode} can't be read: {error.Message}");
            (response.Success, response.ErrorMsg) = (false, Unreadable);
            Refused(response, call);
        }
    }

    private void Refused(Response response, NetCall? call)
    {
        var (isClosed, isLogon) = (response.ErrorCode == Response.ServerClosed, response.ActionCode == MsgCode.LOGON_RQ);
        // A refused logon never counts as forgotten, or its refusal would start the next logon and
        // so on in a circle.
        var isForgotten = response.Means(Response.LogonIsOver) && !isLogon;
        // Replaced before anything below reads it, as the log line, the session and errorCall all
        // take the text from the response.
        if (isClosed) response.ErrorMsg = "服务器未开启";
        // Whoever was in the game is back at the title in a moment, and reads it there.
        if (isClosed && !(isLogon && Scene.Name == Config.SceneName.main)) ShowServerClosed();
        else if (!isLogon && call?.Request.IsQuiet != true && response.ErrorMsg is { } message) GM.facade.Send(Notices.ShowBubble, isForgotten ? Disconnected : message);

        Log.Info($"返回错误消息：{response.ErrorMsg} {response.ErrorCode}");
        switch (response.ActionCode)
        {
            // Outside the main scene the text is null, because the dialog from ShowServerClosed
            // has already told the player. In the main scene no dialog was opened for a logon, so
            // the session gets the text.
            case MsgCode.LOGON_RQ when isClosed: Session.Current.Fail(Scene.Name != Config.SceneName.main ? null : response.ErrorMsg); break;
            case MsgCode.LOGON_RQ: Session.Current.Refuse(response.ErrorMsg ?? LogonFailed); break;
            case MsgCode.SK_RQ: GM.facade.Send(Notices.GainKnightError); break;
            // Listeners get the whole Response here, but a text or a list under the same notice
            // after a success. The type of the body tells them which it was.
            case MsgCode.FRIEND_RQ: GM.facade.Send(Notices.Friends, response); break;
            // In a battle the page bars would cover the pane that asked.
            case MsgCode.BATTLE_RQ when !GM.inPkModule: GM.facade.Send(Notices.ShowMainUI); break;
        }

        // Null if the call was abandoned, or if no request was waiting.
        call?.errorCall?.Invoke(response);
        // Comes last, so that the caller has dealt with its refusal before a new logon begins.
        if (isForgotten) SignOnAgain();
    }

    private void ShowServerClosed()
    {
        var dialog = Node.Copy(AssetManager.GetInstance().loadPreLoadPrefab("DownConfirmPop"));
        dialog.GetOrAdd<DownConfirmPop>().setServerClose();
        if (Scene.Find("UI") is { } parent) ViewUtil.AddChild(parent, dialog, 0, 0);
        // In the game there is nothing to go back to but the login.
        if (Scene.Name == Config.SceneName.main) dialog.Get<DownConfirmPop>()!.Closed.Add(static () => Session.Current.Leave());
        // JustClose makes CloseAction halt the session. With None it would take the end for a lost
        // line and report it to the session as Lost.
        CloseManager.Close(OptionFlag.JustClose);
    }

    // ---- what the server tells by itself

    private void AddPushes()
    {
        // Nothing is shown yet: CloseAction opens the dialog about the other device once the
        // connection has ended.
        Push(Commands.REPEAT_LOGON, _ => CloseManager.Close(OptionFlag.RepeatLogin));
        Push<PlayerChangedRP>(Commands.PLAYERINFO_CHANGED, (player, change) =>
        {
            // Kept before the notice goes out, since its listeners may write the new values into
            // this same player, and the comparisons below would then find no rise.
            var (money, level, awakening) = (player.Money, player.PlayerLevel, player.BreakCount);
            GM.facade.Send(Notices.PlayerData, change);
            if (money < change.Money) ActivityProxy.checkHasPayAward();
            // Not every server says besides that the goddess has risen.
            if (level < change.PlayerLevel) MessageReceived(new Response { ActionCode = MsgCode.LEVELUP_RQ, Success = true });
            // Takes the same way as a real answer, so it also settles the oldest waiting request
            // of that code. It runs once for each push: a BreakCount that goes from 1 to 3 gives
            // one call, not two.
            if (awakening < change.BreakCount) MessageReceived(new Response { ActionCode = MsgCode.BREAK_RQ, Success = true });
        });
        Push<List<KnightDialogueVO>>(Commands.NEW_KNIGHT_DIALOGUE, (_, dialogues) =>
        {
            // A dialogue for a knight the player doesn't have goes to the index knight, and is
            // skipped if there is none either.
            foreach (var dialogue in dialogues)
                if ((Players.GetPlayerKnightByID(dialogue.KnightId) ?? Players.GetIndexKnight()) is { } knight)
                {
                    var waiting = knight.Dialogues ??= [];
                    if (!waiting.Exists(one => one.DialogueCode == dialogue.DialogueCode)) waiting.Add(dialogue);
                }

            // Sent once after the whole list, even if each dialogue was already waiting.
            GM.facade.Send(Notices.KnightDialogueAdd);
        });
        Push<PowerRecyleRP>(Commands.POWER_RECYLE, (_, energy) => GM.facade.Send(Notices.Energy, energy));
        Push<ExchangeRefreshRP>(Commands.EXCHANGE_REFRESH, (_, goods) => GM.facade.Send(Notices.Exchange, goods));
        Push<FriendRP>(Commands.FRIEND_APPLY, (_, friend) =>
        {
            RankUI.Proxy.cachedRequests.Add(friend);
            DotNotificationManager.Instance?.AddLeafNode(RankProxy.RequestDot(friend.PlayerId));
            Sheets.Redraw();
        });
        Push<FriendRP>(Commands.FRIEND_AGREE, (_, friend) =>
        {
            RankUI.Proxy.cachedFriendRPs.Add(friend);
            // There may have been no request from this player, so the dot goes only when one was
            // really removed.
            if (RankUI.Proxy.cachedRequests.RemoveAll(one => one.PlayerId == friend.PlayerId) > 0) DotNotificationManager.Instance?.RemoveLeafNode(RankProxy.RequestDot(friend.PlayerId));
            Sheets.Redraw();
        });
        Push(Commands.FRIEND_DELETE, player =>
        {
            // The number of this push is the player id of the former friend. Gifts are dropped
            // whether or not that friend was in the cached list.
            RankUI.Proxy.DropGiftsOf(player);
            if (RankUI.Proxy.cachedFriendRPs.RemoveAll(one => one.PlayerId == player) > 0) Sheets.Redraw();
        });
        Push<FriendRP>(Commands.FRIEND_GIFT_RECEIVE, (_, gift) =>
        {
            // A new one takes the old one's place.
            RankUI.Proxy.DropGiftsOf(gift.PlayerId);
            RankUI.Proxy.cachedToMyGiftRPs.Add(gift);
            DotNotificationManager.Instance?.AddLeafNode(RankProxy.GiftDot(gift.PlayerId));
            Sheets.Redraw();
        });
        Push<PowerRecyleRP>(Commands.APPOINTMENT_POWER_RECYLE, (_, energy) =>
        {
            GM.facade.Send(Notices.DateEnergy, energy);
            // The dot appears only at full energy; with a maximum of 5, a push with 4 sends just
            // the notice.
            if (energy.Power >= Config.Readonly.MaxDateEnergy) DotNotificationManager.Instance?.AddLeafNode([DotNotificationManager.Date, DotNotificationManager.DateEnergy]);
        });
        Push<TaskProperty>(Commands.TASK_UPDATE, (player, task) =>
        {
            // FindIndex gives null without a task list and -1 for an unknown id. Both end here, as
            // only TASK_CREATE adds tasks.
            if (player.Tasks?.FindIndex(one => one.Id == task.Id) is not { } at || at < 0) return;

            player.Tasks[at] = task;
            Sheets.Redraw();
        });
        Push<TaskProperty>(Commands.TASK_CREATE, (player, task) =>
        {
            (player.Tasks ??= []).Add(task);
            Sheets.Redraw();
        });
        Push(Commands.NEW_MESSAGE, static _ =>
        {
            if (Scene.Find<MessagePop>() is { IsOpen: true } mailbox) mailbox.ShowNew();
            else DotNotificationManager.Instance?.AddLeafNode([DotNotificationManager.Message, DotNotificationManager.NewMessage]);
        });
        Push(Commands.ACTIVITY_NEWYEAR_MARK_CHANGED, static points =>
        {
            // The overload for numbers doesn't check for a player, so this handler has to do it.
            if (GameManager.GetPlayerData() is not null) IntergralProxy.checkIntergralAward(points);
        });
    }

    /// <summary>A push that is a number, or nothing but itself.</summary>
    private void Push(short code, Action<int> action) => pushes[code] = response =>
    {
        if (GM.OpenDebug) Log.Info($"推送{code} {response.InfoCode}");
        action(response.InfoCode);
    };

    /// <summary>A push about the player means nothing before there is one.</summary>
    private void Push<T>(short code, Action<Client, T> action) where T : class => pushes[code] = response =>
    {
        // The player is checked first, so without one the body isn't even read. A push without a
        // body is dropped, whereas Reply puts an empty object in its place.
        if (GameManager.GetPlayerData() is not { } player || response.Read<T>() is not { } body) return;

        if (GM.OpenDebug) Log.Info($"推送{code} {JsonSerializer.Serialize(body)}");
        action(player, body);
    };

    // ---- answers that concern more than the one who asked

    private void AddReplies()
    {
        // Registered without Reply, because LoginAction looks at the InfoCode before it reads the
        // body.
        replies[MsgCode.LOGON_RQ] = LoginAction;
        Reply<LogonRP>(MsgCode.CREATEPLAYER_RQ, PlayerCreated);
        Parts(MsgCode.SETPLAYERSKIN_RQ, 2, (player, parts) =>
        {
            player.SkinCode = parts[0];
            // For "A,120" the skin becomes A and the attack 120. If the second part is no number,
            // the skin still changes and the attack stays.
            if (TryNumber(parts[1], out var attack)) player.Attack = attack;
            Sheets.Redraw();
        });
        Reply<KnightLevelRP>(MsgCode.KNIGHTLEVELUP_RQ, level => GM.facade.Send(Notices.KnightLevel, level));
        Reply<KnightAwakeRP>(MsgCode.KNIGHTAWAKEUP_RQ, awakened => GM.facade.Send(Notices.KnightAwakeLevel, awakened));
        Reply<SkRP>(MsgCode.SK_RQ, summon =>
        {
            GM.facade.Send(Notices.GainKnight, summon);
            GM.facade.Send(Notices.KnightGainCorrelation, summon);
        });
        Reply<List<MessageRP>>(MsgCode.MESSAGE_RQ, mails => GM.facade.Send(Notices.Messages, mails));
        Reply<MoodRP>(MsgCode.MOOD_RQ, mood => GM.facade.Send(Notices.Mood, mood.Mood));
        Reply<DialogueRP>(MsgCode.DIALOGUE_RQ, talk => GM.facade.Send(Notices.Intimacy, talk));
        replies[MsgCode.KNIGHTINDEXSHOW_RQ] = response => Log.Info($"设置首页骑士响应{response.Body?.Length ?? 0}");
        replies[MsgCode.BUYMOVETIMES_RQ] = _ => GM.facade.Send(Notices.BuyMoveTime);
        Parts(MsgCode.UPDATEMONTHCARD_RQ, 2, (player, parts) =>
        {
            player.MonthCardExpiredTime = parts[0];
            player.WeekCardExpiredTime = parts[1];
            Sheets.Redraw();
            // Both checks come after the new expiry times are stored.
            ActivityProxy.checkMoonAward();
            ActivityProxy.checkWeekAward();
        });
        replies[MsgCode.LEVELITEMBUY_RQ] = _ => GM.facade.Send(Notices.BuyLevelProp);
        replies[MsgCode.LEVELITEMUSE_RQ] = _ => GM.facade.Send(Notices.UseLevelProp);
        Reply<GetIntimacyRP>(MsgCode.GETINTIMACY_RQ, heart =>
        {
            // Without a player nothing is synced, but the redraw and the notice below still go
            // out, so whoever waits for them isn't left hanging.
            if (GameManager.GetPlayerData() is { } player)
            {
                if (heart.Knight is not null && Players.GetIndexKnight() is { } knight) Utils.SyncAWithB(knight, heart.Knight);
                Utils.SyncAWithB(player, heart);
            }

            Sheets.Redraw();
            GM.facade.Send(Notices.ReceiveHeart);
        });
        Reply<KnightProperty>(MsgCode.GIFT_RQ, thanked =>
        {
            if (Players.GetPlayerKnightByCode(thanked.Code) is { } knight) Utils.SyncAWithB(knight, thanked);
            GM.facade.Send(Notices.GiftGiven, thanked);
            Sheets.Redraw();
        });
        Reply<List<GetSalesRP>>(MsgCode.GETSALES_RQ, sales => GM.facade.Send(Notices.Sales, sales));
        Reply<ExchangeRP>(MsgCode.EXCHANGE_RQ, Exchanged);
        Reply<List<ExchangeLimitRP>>(MsgCode.EXCHANGELIMIT_RQ, limits => GM.facade.Send(Notices.ExchangeLimits, limits));
        Reply<ExchangeRefreshRP>(MsgCode.EXCHANGEREFRESH_RQ, goods =>
        {
            if (GameManager.GetPlayerData() is { } player)
            {
                // An answer without items keeps the ones the player has, while ExchangeRefresh is
                // taken over as it comes.
                player.ExchangeItems = goods.ExchangeItems ?? player.ExchangeItems;
                player.ExchangeRefresh = goods.ExchangeRefresh;
            }

            GM.facade.Send(Notices.ExchangeRefreshed, goods);
        });
        Reply<NoticeRP>(MsgCode.NOTICE_RQ, notice => GM.facade.Send(Notices.ServerNotice, notice));
        // The body has two forms, so ReadFriends peeks at its first type: a string is read as
        // text, anything else as a list. An empty body can't be peeked at and goes the way of the
        // list, which becomes an empty one if nothing is read.
        replies[MsgCode.FRIEND_RQ] = response => GM.facade.Send(Notices.Friends, ReadFriends(response.Body));
        Reply<List<SortRP>>(MsgCode.SORT_RQ, ranking => GM.facade.Send(Notices.Ranking, ranking));
        replies[MsgCode.APPOINTMENT_RQ] = response => GM.facade.Send(Notices.Appointment, response.Body);
        Parts(MsgCode.SETKNIGHTSKIN_RQ, 3, (_, parts) =>
        {
            // The parts are knight code, skin code and attack, in this order. An unknown knight
            // changes nothing, yet the sheets are redrawn.
            if (Players.GetPlayerKnightByCode(parts[0]) is { } knight)
            {
                knight.SkinCode = parts[1];
                if (TryNumber(parts[2], out var attack)) knight.Attack = attack;
            }

            Sheets.Redraw();
        });
        Reply<KnightSKinExchangeRP>(MsgCode.KNIGHTSKINEXCHANGE_RQ, SkinBought);
    }

    /// <summary>
    /// An answer without content becomes a new T, so the handler still runs and its notice still
    /// goes out. Handlers must therefore cope with members at their defaults.
    /// </summary>
    private void Reply<T>(short code, Action<T> action) where T : class, new() =>
        replies[code] = response => action(response.Read<T>() ?? new T());

    /// <summary>Answers that are a text of parts between commas. One with fewer parts changes nothing.</summary>
    private void Parts(short code, int count, Action<Client, string[]> action) => replies[code] = response =>
    {
        // A missing text counts as 0 parts. Extra parts are let through, so "a,b,c" passes for a
        // count of 2, and the action may index up to count - 1. A missing player ends in the
        // warning too.
        var parts = response.Read<string>()?.Split(',') ?? [];
        if (parts.Length >= count && GameManager.GetPlayerData() is { } player) action(player, parts);
        else Log.Warning($"The answer {code} has {parts.Length} parts instead of {count}.");
    };

    /// <summary>
    /// Finishes what LoginAction leaves open for NoCharacter: the session has already succeeded
    /// there, but the player's data, name and id come only with this answer.
    /// </summary>
    private static void PlayerCreated(LogonRP created)
    {
        GameManager.Instance.InitialPlayerData(created);
        GameManager.HasCharacter = true;
        PageManager.CloseCreate();
        // Cleared before the name and id are set, so that it can't wipe them.
        GM.Clear();
        GM.playerName = created.Client!.PlayerName ?? "";
        GM.playerId = created.Client.PlayerId;
        Config.PersistentData_playerName.Set(created.Client.PlayerName);
        // Set before the notice that shows the story, so that it already holds when the story
        // begins.
        myspace.StoryView.HasOpeningToEnd = true;
        GM.facade.Send(Notices.StoryShow, "1");
        PlatformSDK.ReportCreation(created.Client);
    }

    private static void Exchanged(ExchangeRP goods)
    {
        // An exchanged item touches neither knights nor skins, so only its notice is sent.
        if (goods.ItemCode is not null)
        {
            GM.facade.Send(Notices.SwapItemDone);
            return;
        }

        // A new knight is added; for one the player already has, only the count of meetings rises,
        // for example from 2 to 3. The skin below is judged separately, so one answer may bring
        // both.
        if (goods.Knight is { } knight) Players.GetKnights().Add(knight);
        else if (Players.GetPlayerKnightByID(goods.MeetKnightId) is { } met) met.MeetTimes++;

        if (goods.Skin is { SkinCode: { } code } skin) Players.AddSkin(code, skin);
        else if (goods.MeetSkinCode is { } again) Players.MeetSkin(again);
        GM.facade.Send(Notices.SwapKnightDone);
    }

    private static void SkinBought(KnightSKinExchangeRP bought)
    {
        var isGoddess = false;
        if (bought.Skin is { SkinCode: { } code } skin)
        {
            // A skin whose code begins with GoddessCode brings no knight along. For any other, the
            // knight in the answer is added unless the player has one of that code, which keeps
            // the list free of doubles.
            isGoddess = code.StartsWith(Config.Readonly.GoddessCode, StringComparison.Ordinal);
            if (!isGoddess && bought.Knight is { } knight && Players.GetPlayerKnightByCode(knight.Code) is null) Players.GetKnights().Add(knight);
            Players.AddSkin(code, skin);
        }

        // Sent even when no skin came, so that the asking screen hears of the end; only a redraw
        // needs a skin.
        GM.facade.Send(Notices.SwapSkinDone, bought);
        if (bought.Skin is not null) Sheets.Redraw();
    }

    // Today's presents come as a text, all else as a list.
    private static object? ReadFriends(byte[]? body) =>
        body is [_, ..] && new MessagePackReader(body).NextMessagePackType == MessagePackType.String
            ? SerializerExtension.Deserialize<string>(body)
            : SerializerExtension.Deserialize<List<FriendRP>>(body) ?? [];

    /// <summary>
    /// Looked up anew at each use. The exception isn't a ProtocolException, so Answer doesn't turn
    /// it into a refusal and it reaches whoever called MessageReceived.
    /// </summary>
    private static PlayerProxy Players => GM.facade.RetrieveProxy<PlayerProxy>(PlayerProxy.NAME)
        ?? throw new InvalidOperationException("There is no player yet.");

    /// <summary>
    /// On failure the number is 0, so callers must look at the result before they store it.
    /// </summary>
    private static bool TryNumber(string text, out int number) => int.TryParse(text, out number);
}
