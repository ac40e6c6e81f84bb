/*
 * Picks the text for a reward by its kind and falls back on the reward's own tip. For skins that
 * aren't specific, it names those available to the current account at this moment.
 */
using Game.Account.Rewards;
using Game.Metagame;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>Describes the rewards of a battle pass to players.</summary>
internal static partial class BattlePassTexts
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// The first matching arm wins, so a reward that is both a specific skin and a skin gets the
    /// specific text.
    /// </summary>
    public static string Describe(Reward reward) => reward switch
    {
        { IsSpecificCharacter: true } => Localize("reward_tip_specific_char", Localize($"character_{reward.Type}")),
        { Category: RewardCategory.Sticker } => Localize(reward.IsOrWasLocked ? "emote_name_locked" : "emote_name_sticker_random"),
        { IsSpecificSkin: true } => Localize("reward_tip_specific_skin", Localize($"character_{reward.Type}")),
        { IsSkin: true } => DescribeSkins(RewardTexts.GetAvailableSkinsForRewardAsText(Caches.Account, reward.Rarity, Caches.Clock.Now())),
        _ => reward.GetLocalizedTip(),
    };

    private static string DescribeSkins(string names) => names.Length > 0 ? $"{Localize("skin_reward_description")}\n{names}" : Localize("no_skin_reward");
}
