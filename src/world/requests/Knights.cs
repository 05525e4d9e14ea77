namespace Orvane.World;

/// <summary>Raises a knight by a level. He may be ahead of the goddess: the knight page does not look at her level either.</summary>
internal sealed class RaiseKnight : Rule<KnightLevelUpRQ>
{
    protected override Answer Play(KnightLevelUpRQ request, Turn turn)
    {
        var knight = turn.Knight(request.KnightId);
        Turn.Require(knight.KnightLevel < Limits.TopLevel, Refused.AtLimit);
        turn.Pay(turn.Tables.Level(knight.SkinCode, knight.KnightLevel).Need, knight);
        knight.KnightLevel++;
        Wardrobe.SetAttack(turn.Tables, knight);
        return Answer.Of(new KnightLevelRP { KnightId = knight.Id, KnightLevel = knight.KnightLevel, KnightAttack = knight.Attack });
    }
}

/// <summary>Awakens a knight.</summary>
internal sealed class AwakenKnight : Rule<KnightAwakeUpRQ>
{
    protected override Answer Play(KnightAwakeUpRQ request, Turn turn)
    {
        var knight = turn.Knight(request.KnightId);
        Turn.Require(knight.AwakenLevel < Limits.TopAwakening, Refused.AtLimit);
        turn.Pay(turn.Tables.Awakening(knight.SkinCode, knight.AwakenLevel).Need, knight);
        knight.AwakenLevel++;
        Wardrobe.SetAttack(turn.Tables, knight);
        return Answer.Of(new KnightAwakeRP { KnightId = knight.Id, AwakenLevel = knight.AwakenLevel, KnightAttack = knight.Attack });
    }
}

/// <summary>Puts a knight on the main screen or the home page, in place of the one who stood there.</summary>
internal sealed class ShowKnight : Rule<KnightIndexShowRQ>
{
    protected override Answer Play(KnightIndexShowRQ request, Turn turn)
    {
        var chosen = turn.Knight(request.KnightCode);
        foreach (var knight in turn.Me.Knights)
        {
            switch (request.Show)
            {
                case KnightIndexShowRQ.OnMainScreen: knight.IndexShow = knight == chosen ? 1 : 0; break;
                case KnightIndexShowRQ.OnHomePage: knight.IsMain = knight == chosen ? 1 : 0; break;
                default: throw new Refusal(Refused.WrongData);
            }
        }

        return Answer.Done;
    }
}

/// <summary>Dresses a knight.</summary>
internal sealed class DressKnight : Rule<SetKnightSkinRQ>
{
    protected override Answer Play(SetKnightSkinRQ request, Turn turn)
    {
        var knight = turn.Knight(request.KnightCode);
        Turn.Require(knight.Skins!.Exists(skin => skin.SkinCode == request.SkinCode), Refused.WrongData);
        knight.SkinCode = request.SkinCode;
        Wardrobe.SetAttack(turn.Tables, knight);
        return Answer.Of($"{knight.Code},{knight.SkinCode},{knight.Attack}");
    }
}

/// <summary>Buys a skin for brands. A knight who is not there yet comes with it.</summary>
internal sealed class BuySkin : Rule<KnightSkinExchangeRQ>
{
    protected override Answer Play(KnightSkinExchangeRQ request, Turn turn)
    {
        var row = turn.Tables.Skin(request.SkinCode);
        Turn.Require(row.Exchange_need is { Length: > 0 }, Refused.WrongData);
        Turn.Require(!Wardrobe.Owns(turn, row.Skin_code!), Refused.AlreadyTaken);
        turn.Pay(row.Exchange_need);
        var gain = Wardrobe.Add(turn, row.Skin_code!);
        return Answer.Of(new KnightSKinExchangeRP { Knight = gain.Knight, MeetKnightId = gain.MetKnight?.Id ?? 0, MeetTimes = gain.MetKnight?.MeetTimes ?? 0, Skin = gain.Skin });
    }
}
