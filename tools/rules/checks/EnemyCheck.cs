/*
 * Compares enemy_skill with hinder and enemy in both directions: each skill needs a known piece
 * and a cost that its users can reach exactly, and each enemy's skill has to exist. With a gain of
 * 3 a cost of 6 passes and a cost of 7 is reported.
 */
namespace Orvane.Rules;

/// <summary>Whether the enemies' skills come, and what they bring is there.</summary>
internal static class EnemyCheck
{
    private const string TurnToStone = "shihua";

    public static void Run(RuleSources sources, Report report)
    {
        var pieces = sources["hinder"].Select(row => row["Code"]).ToHashSet();
        var users = sources["enemy"].ToLookup(enemy => enemy["Skill_id"]);
        foreach (var skill in sources["enemy_skill"])
        {
            // This one value passes without a row in hinder.
            if (skill["Hinder_id"] != TurnToStone && !pieces.Contains(skill["Hinder_id"])) report.Error(skill, "Hinder_id", $"There is no piece {skill["Hinder_id"]}");

            // The skill comes when the power is exactly its cost.
            foreach (var enemy in users[skill["Skill_id"]].DistinctBy(enemy => enemy["Round_add_power"]))
                if (enemy.Number("Round_add_power", report) is not (> 0 and var gain) || skill.Number("Cost_power", report) % gain != 0) report.Error(skill, "Cost_power", "is no multiple of what the enemy gains, so the skill would never come");
        }

        var skills = sources["enemy_skill"].Select(skill => skill["Skill_id"]).ToHashSet();
        // An empty Skill_id means no skill. Enemies that share a missing skill give one error, at
        // the first of them.
        foreach (var enemy in users.Where(same => same.Key.Length > 0 && !skills.Contains(same.Key)).Select(same => same.First()))
            report.Error(enemy, "Skill_id", $"There is no skill {enemy["Skill_id"]}");
    }
}
