/*
 * Carries out what the player asks for the goddess: a level, an awakening, a choice of skills or a
 * skin. Each rule checks the request first, pays where there is a price, and only then changes
 * turn.Player. Wardrobe.SetAttack comes after a change of level, awakening or skin, so that it
 * sees the new value.
 */
namespace Orvane.World;

/// <summary>Raises the goddess by a level.</summary>
internal sealed class LevelUp : Rule<LevelUpRQ>
{
    protected override Answer Play(LevelUpRQ request, Turn turn)
    {
        var player = turn.Player;
        Turn.Require(player.PlayerLevel < Limits.TopLevel, Refused.AtLimit);
        // The price is that of the level she leaves: going from 4 to 5 pays by the row for 4.
        turn.Pay(turn.Tables.Level(player.SkinCode, player.PlayerLevel).Need);
        player.PlayerLevel++;
        Wardrobe.SetAttack(turn);
        Passing.WidenStamina(turn);
        return Answer.Done;
    }
}

/// <summary>Awakens the goddess.</summary>
internal sealed class Break : Rule<BreakRQ>
{
    protected override Answer Play(BreakRQ request, Turn turn)
    {
        var player = turn.Player;
        Turn.Require(player.BreakCount < Limits.TopAwakening, Refused.AtLimit);
        turn.Pay(turn.Tables.Awakening(Tables.Goddess, player.BreakCount).Need);
        player.BreakCount++;
        Wardrobe.SetAttack(turn);
        return Answer.Done;
    }
}

/// <summary>Chooses the goddess's skills, of those she has.</summary>
internal sealed class SelectSkills : Rule<SetPlayerSkillRQ>
{
    protected override Answer Play(SetPlayerSkillRQ request, Turn turn)
    {
        var owned = turn.Player.Skills!;
        // No list clears the choice, and a code sent twice counts once. One unknown code refuses
        // the whole request before anything is assigned.
        turn.Player.SelectedSkills = [.. (request.Skills ?? []).Distinct().Select(code => owned.Find(skill => skill.SkillCode == code) ?? throw new Refusal(Refused.WrongData))];
        return Answer.Done;
    }
}

/// <summary>Dresses the goddess.</summary>
internal sealed class DressGoddess : Rule<SetPlayerSkinRQ>
{
    protected override Answer Play(SetPlayerSkinRQ request, Turn turn)
    {
        var player = turn.Player;
        Turn.Require(player.Skins!.Exists(skin => skin.SkinCode == request.SkinCode) && turn.Tables.Skin(request.SkinCode).Role_code == Tables.Goddess, Refused.WrongData);
        player.SkinCode = request.SkinCode;
        Wardrobe.SetAttack(turn);
        return Answer.Of($"{player.SkinCode},{player.Attack}");
    }
}
