/*
 * Translates the short effect names used in battle into asset paths. A private table, built once
 * when the class is first used, holds an array of parts for each name, since an effect may be put
 * together from several templates. Of looks a name up and answers with an empty array when it is
 * absent, so a caller can loop over the result without a test; a null name throws. All flattens
 * the same table, so a new entry appears there by itself. IsKnock does not read the table: it
 * compares with three fixed names, which must be changed there too if their keys are renamed.
 */
using System.Collections.Frozen;
using Orvane.Engine;

namespace Orvane;

/// <summary>Which templates an effect of the battle is made of.</summary>
internal static class EffectNames
{
    /// <summary>
    /// Paths are written without their common root; the value selector at the end puts effect/
    /// before each part, so fw_3 yields effect/prefab/skill/tu/ddtu, and a root typed into an entry
    /// would be doubled. They can't be worked out from the key: killEnemy_3_2 ends in tugongji2 but
    /// killEnemy_3_3 in tukuaigongji. The order within an array is kept, as in the three parts of
    /// killEnemy_5_3. Keys are matched by exact case, and a key entered twice would silently keep
    /// only the later value. Of hands out the stored array itself, so writing into a result would
    /// change the table for everyone.
    /// </summary>
    [SameInEveryRun] private static readonly FrozenDictionary<string, string[]> paths = new Dictionary<string, string[]>
    {
        ["branchEff"] = ["dandianxiaochu/xiugai/branchEff"],
        ["qipaoEff"] = ["dandianxiaochu/xiugai/qipaoEff"],
        ["yanwuEff"] = ["dandianxiaochu/xiugai/yanwuEff"],
        ["woodEff"] = ["dandianxiaochu/xiugai/woodEff"],
        ["flowerEff"] = ["prefab/pk/hindereff/flower"],
        ["flowerGrows"] = ["prefab/pk/hindereff/pollen"],
        ["plankEff"] = ["prefab/pk/hindereff/muzhuangbaozhaa"],
        ["linkEqu_1"] = ["qizilikai/guang_bb"],
        ["linkEqu_2"] = ["qizilikai/huo_bb"],
        ["linkEqu_3"] = ["qizilikai/tu_bb"],
        ["linkEqu_4"] = ["qizilikai/shui_bb"],
        ["linkEqu_5"] = ["qizilikai/feng_bb"],
        ["killEnemy_1_1"] = ["jineng/guanggongji/guanggongji1"],
        ["killEnemy_1_2"] = ["jineng/guanggongji/guanggongji2"],
        ["killEnemy_1_3"] = ["jineng/guanggongji/guanggongji3"],
        ["killEnemy_2_1"] = ["jineng/jinenghuogongji/huogongji1"],
        ["killEnemy_2_2"] = ["jineng/jinenghuogongji/huogongji2"],
        ["killEnemy_2_3"] = ["jineng/jinenghuogongji/huogongji3"],
        ["killEnemy_3_1"] = ["jineng/jinengtugongji/tugongji1"],
        ["killEnemy_3_2"] = ["jineng/jinengtugongji/tugongji2"],
        ["killEnemy_3_3"] = ["jineng/jinengtugongji/tukuaigongji"],
        ["killEnemy_4_1"] = ["jineng/jinengshuigongji/shuigongji1"],
        ["killEnemy_4_2"] = ["jineng/jinengshuigongji/shuigongji2"],
        ["killEnemy_4_3"] = ["jineng/jinengshuigongji/shuigongji3"],
        ["killEnemy_5_1"] = ["jineng/fenggongji/fenggongji1"],
        ["killEnemy_5_2"] = ["jineng/fenggongji/fenggongji2"],
        ["killEnemy_5_3"] = ["jineng/fenggongji/fenggongjiqian3", "jineng/fenggongji/fenggongjizhong3", "jineng/fenggongji/fenggongjihou3"],
        ["skill_ns"] = ["prefab/skill/guang/guangheng"],
        ["skill_5"] = ["prefab/skill/feng/waiquan", "prefab/skill/feng/lianxian", "prefab/skill/feng/shoujidian"],
        ["fw_3"] = ["prefab/skill/tu/ddtu"],
        ["bz_4"] = ["prefab/skill/shui/xiaosan", "prefab/skill/shui/Wzhong"],
        ["bz_2"] = ["prefab/skill/huo/Hxiaosan", "prefab/skill/huo/Hzhong"],
        ["extra_times"] = ["xiaowutihuode/huode2"],
        ["enemyAppear"] = ["prefab/pk/guiwuchuxian"],
        ["enemyDisappear"] = ["prefab/pk/guiwuxiaoshi"],
        ["equFlyPot"] = ["prefab/pk/baodian"],
        ["equFlyTail"] = ["prefab/pk/tuowei"],
        ["equFlyHead1"] = ["prefab/pk/guangdian"],
        ["equFlyHead2"] = ["prefab/pk/huodain"],
        ["equFlyHead3"] = ["prefab/pk/tudian"],
        ["equFlyHead4"] = ["prefab/pk/shuidian"],
        ["equFlyHead5"] = ["prefab/pk/fengdian"],
        ["equToSkillPot"] = ["prefab/pk/DaYuan"],
        ["hamerEff"] = ["prefab/pk/chuiziza"],
        ["linkGrade2"] = ["prefab/pk/0001"],
        ["linkGrade3"] = ["prefab/pk/0002"],
        ["collectFlash"] = ["prefab/pk/shoujitexiao"],
        ["collectNS"] = ["prefab/pk/nvshengguangxiao"],
        ["specialEqu1"] = ["prefab/pk/daiji/huan (10)"],
        ["specialEqu2"] = ["prefab/pk/daiji/huan (14)"],
        ["specialEqu3"] = ["prefab/pk/daiji/huan (12)"],
        ["specialEqu4"] = ["prefab/pk/daiji/huan (13)"],
        ["specialEqu5"] = ["prefab/pk/daiji/huan (11)"],
        ["shihua1"] = ["prefab/pk/ShiHua_01"],
        ["shihua2"] = ["prefab/pk/shihua_02"],
        ["colorChangeEqu1"] = ["prefab/pk/purple_2"],
        ["colorChangeEqu2"] = ["prefab/pk/red_2"],
        ["colorChangeEqu3"] = ["prefab/pk/yellow_2"],
        ["colorChangeEqu4"] = ["prefab/pk/blue_2"],
        ["colorChangeEqu5"] = ["prefab/pk/green_2"],
        ["fruit1"] = ["prefab/pk/purple"],
        ["fruit2"] = ["prefab/pk/red"],
        ["fruit3"] = ["prefab/pk/yellow"],
        ["fruit4"] = ["prefab/pk/blue"],
        ["fruit5"] = ["prefab/pk/green"],
        ["superEqu8"] = ["prefab/pk/8lian"],
        ["superEquAppear"] = ["prefab/pk/chuxian"],
        ["starLight"] = ["prefab/pk/dianliang"],
    }.ToFrozenDictionary(static entry => entry.Key, static entry => Array.ConvertAll(entry.Value, static path => "effect/" + path));

    /// <summary>All templates, for those who make them ready.</summary>
    public static IEnumerable<string> All => paths.Values.SelectMany(static parts => parts);

    /// <summary>Short ones, heard as wood: branches, bubbles, smoke.</summary>
    public static bool IsKnock(string name) => name is "branchEff" or "qipaoEff" or "yanwuEff";

    /// <returns>The parts in their order; none for a name that has no effect.</returns>
    public static string[] Of(string name) => paths.GetValueOrDefault(name) ?? [];
}
