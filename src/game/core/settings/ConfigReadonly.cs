/*
 * Puts the game's limits, prices, waits, item codes and player texts under Config, in nested
 * classes by subject. Many numbers are forwarded from Limits, Costs, DrawChances and Waits, so
 * they are changed there and not here. Some tips are put together when Readonly is initialised, by
 * looking up display names in Map.Item. That makes Readonly depend on Map, and Map must not come
 * to need Readonly's fields in turn, or one of them would be read before it is filled.
 */
using System.Collections.Immutable;

namespace Orvane;

public static partial class Config
{
    /// <summary>Limits and costs of the game, and what the player is told about them.</summary>
    public static class Readonly
    {
        /// <summary>
        /// A const can only be built from other consts, so the members of Limits, Costs and
        /// DrawChances used here have to stay compile-time constants.
        /// </summary>
        public const int maxFavorLevel = Limits.TopIntimacy;
        /// <summary>
        /// Knights and goddess take their top level from the same Limits.TopLevel, and their top
        /// awakening from the same Limits.TopAwakening. Raising either limit moves both, so a
        /// separate limit needs a constant of its own.
        /// </summary>
        public const int maxKnightLevel = Limits.TopLevel;
        public const int maxKnightAwakeLevel = Limits.TopAwakening;
        public const int minKnightAwakeLevel = 0;
        public const int maxGoddessLevel = Limits.TopLevel;
        public const int maxGoddessAwakeLevel = Limits.TopAwakening;
        public const int minGoddessAwakeLevel = 0;

        /// <summary>Free summons.</summary>
        public const int maxFreeTimes = 10;

        /// <summary>After so many summons a rare one is certain.</summary>
        public const int BaoDiChuXiYou = DrawChances.Certain - 1;
        public const int starKeyNumPerGainKnight = 1;
        public const int friendCointNumPerGainKnight = Costs.DrawInFriendCoins;
        public const int goldFingerCostRMB = Costs.DateStep;
        public const int fillDateEnergyCostRMB = Costs.DateEnergy;
        public const int goldFingerCostMagicDice = 1;
        public const int ChangeNameCostRMB = Costs.Rename;

        /// <summary>
        /// These numbers and the aspects of the screen fit belong together: 720 / 1280 is 0.5625,
        /// which is Config.MyAspect, and 800 / 1280 is 0.625, which is Config.MaxAspect. The
        /// aspects are written out there as numbers, so a change here has to be made there as well.
        /// </summary>
        public const int PresetWidth = 720;
        public const int PresetHeight = 1280;
        public const int PresetMaxWidth = 800;

        public const string GoddessCode = "GG001";
        public const int MaxDateEnergy = Limits.DateEnergy;

        /// <summary>Depth of the topmost pop-ups.</summary>
        public const int TopLayer = 300;

        /// <summary>Seconds before a button may send again.</summary>
        public const int NetCDInSecond = 1;

        /// <summary>Needs of this name ask for a level of the map.</summary>
        public const string Need_Level = "main_level";

        public const string GodnessMaxLVTip = "女神等级已达到最高";
        public const string KnightMaxLVTip = "骑士等级已达到最高";
        public const string GodnessMaxAwakeTip = "女神觉醒等级已达到最高";
        public const string KnightMaxAwakeTip = "骑士觉醒等级已达到最高";
        /// <summary>
        /// Only the wording of the rule is here; the comparison of the two levels is not made in
        /// this class.
        /// </summary>
        public const string KnightLVCannotMuchThanGodnessLVTip = "骑士等级无法超过女神等级";
        public const string FriendRequestSucceedTip = "成功发送好友请求";
        /// <summary>
        /// One text covers two causes, a repeated request and a full friend list on either side, so
        /// the player isn't told which it was.
        /// </summary>
        public const string FriendRequestFailedTip = "好友请求重复，或双方之一好友已满";
        public const string ReceiveGiftFailedTip = "收礼失败";
        public const string CannotSendGiftTip = "您今日已赠送过礼物给该玩家";
        /// <summary>
        /// The {0} is a place for string.Format and takes the other player's name. Shown without
        /// formatting, the braces would appear on the screen. The two texts below work the same
        /// way.
        /// </summary>
        public const string FRIEND_APPLYTip = "{0} 请求成为您的好友";
        public const string FRIEND_AGREETip = "{0} 成为了您的好友";
        public const string FRIEND_DELETETip = "{0} 不再是您的好友";
        public const string CHANGENAME_SUCCESS_TIP = "改名成功";
        public const string CHANGENAME_FAIL_TIP = "改名失败";

        /// <summary>Heights of the login pages' panels.</summary>
        public static readonly ImmutableArray<int> loginPagesY = [520, 660, 590, 320, 590];

        /// <summary>
        /// A TimeSpan can't be a const, so these are fields, filled once when the class is
        /// initialised.
        /// </summary>
        public static readonly TimeSpan RecycleGap = Waits.Stamina;
        public static readonly TimeSpan DateRecycleGap = Waits.DateEnergy;
        public static readonly TimeSpan FreeGap = Waits.FreeDraw;
        /// <summary>
        /// The ten minutes are set right here, while the gaps around it come from Waits.
        /// </summary>
        public static readonly TimeSpan FirstGainGap = TimeSpan.FromMinutes(10);
        public static readonly TimeSpan HeartGap = Waits.Heart;

        /// <summary>
        /// The name is looked up once, at initialisation, so a later change of the name doesn't
        /// reach the tip. The code must be a key of Map.Item: a missing one throws during
        /// initialisation, and then every static field of Readonly fails, not just this tip. The
        /// constants are not affected, as they are compiled into their users.
        /// </summary>
        public static readonly string LackOfBrandTip = $"{Map.Item[Map.item_code_brand]}不足";
        public static readonly string LackOfMoneyTip = $"{Map.Item[Map.item_code_money]}不足";
        /// <summary>
        /// Reads as the name of the friend coin, a plus and Costs.CoinsForTaking, then the same for
        /// stamina with Costs.StaminaForTaking. Since the amounts come from Costs, the tip follows
        /// when the gift's worth is changed there.
        /// </summary>
        public static readonly string ReceiveGiftSucceedTip = $"收礼成功，{Map.Item[Map.item_code_friendCoin]}+{Costs.CoinsForTaking} {Map.Item[Map.item_code_power]}+{Costs.StaminaForTaking}";
        public static readonly string SendGiftSucceedTip = $"赠送成功，{Map.Item[Map.item_code_friendCoin]}+{Costs.CoinsForSending}";
    }

    /// <summary>Item codes and what the player calls them.</summary>
    public static class Map
    {
        /// <summary>
        /// The texts, not the names of the constants, are the keys of Map.Item, so a changed text
        /// needs the same change in ItemNames.
        /// </summary>
        public const string item_code_power = "power";
        public const string item_code_gold = "gold";
        public const string item_code_firestone = "fire_stone";
        public const string item_code_soilstone = "soil_stone";
        public const string item_code_windstone = "wind_stone";
        public const string item_code_waterstone = "water_stone";
        public const string item_code_dawn_stone = "dawn_stone";
        public const string item_code_money = "money";
        public const string item_code_starkey = "star_key";
        /// <summary>
        /// ReplaceMap turns this code into "Intimacy_Level" and "meet_time" into "Meet_Times".
        /// Codes without an entry there keep their own name.
        /// </summary>
        public const string item_code_favorlv = "favor_lv";
        public const string item_code_favorall = "favor_all";
        public const string item_code_meettime = "meet_time";
        public const string item_code_brand = "brand";
        public const string item_code_hammer = "item_hammer";
        public const string item_code_wand = "item_wand";
        public const string item_code_reset = "item_reset";
        public const string item_code_magicDice = "magic_dice";
        public const string item_code_friendCoin = "friend_coin";

        /// <summary>Display names. Codes that are missing here are looked up among the gifts.</summary>
        public static readonly IReadOnlyDictionary<string, string> Item = ItemNames.All;

        /// <summary>Names of needs that differ from the property they are compared with.</summary>
        public static readonly IReadOnlyDictionary<string, string> ReplaceMap = new Dictionary<string, string>
        {
            [item_code_meettime] = "Meet_Times",
            [item_code_favorlv] = "Intimacy_Level",
        };
    }

    /// <summary>
    /// Layers are numbered by bit position. Where a set of layers is wanted, use LayerMask: the
    /// number 8 taken as a mask would mean layer 3, since 8 is 1 &lt;&lt; 3.
    /// </summary>
    public static class Layer
    {
        /// <summary>The tutorial lifts what it lights up into this layer; the story player lives there.</summary>
        public const int Tutor = 8;
        public const int Default = 0;
    }

    public static class LayerMask
    {
        /// <summary>
        /// 1 &lt;&lt; 8 is 256 and 1 &lt;&lt; 0 is 1. Masks are joined with |, so both layers
        /// together are 257.
        /// </summary>
        public const int Tutor = 1 << Layer.Tutor;
        public const int Default = 1 << Layer.Default;
        /// <summary>
        /// In -1 all 32 bits are set, so it also takes in layers that have no name here.
        /// </summary>
        public const int Everything = -1;
    }

    public static class PrefabName
    {
        /// <summary>The tutorial's masks.</summary>
        public static readonly ImmutableArray<string> MaskNames = ["Mask_Rect", "Mask_Circle", "Mask_RCRect"];
    }

    public static class SceneName
    {
        /// <summary>
        /// The two names differ in their case, and C# compares strings by exact case, so use the
        /// constants rather than typing the names.
        /// </summary>
        public const string Login = "Login";
        public const string main = "main";
    }

    /// <summary>Screens append one of these to their own name to tell the tutorial what happened.</summary>
    public static class TutorExtraMsg
    {
        /// <summary>
        /// These texts become part of a message, so a changed value changes the message, and
        /// whatever it is matched with has to change too.
        /// </summary>
        public const string Open = "Open";
        public const string CreateDone = "CreateDone";
        public const string EnterBattle = "EnterBattle";
        public const string BattleStart = "BattleStart";
        public const string LineDone = "LineDone";
        public const string Confirm = "Confirm";
        public const string Cancle = "Cancle";
        public const string StartGain = "StartGain";
        public const string EndGain = "EndGain";
        public const string Win = "Win";
        public const string CanNextLine = "CanNextLine";
        public const string Click = "Click";
    }
}
