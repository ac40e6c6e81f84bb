using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.Items;
using Game.Account.Stickers;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Rewards;

/// <summary>Gives players what they have won or bought.</summary>
public static class RewardRules
{
    /// <summary>Gives all rewards of a list, each of which says exactly what it is.</summary>
    public static void Earn(PlayerAccount account, IEnumerable<Reward> rewards, long now)
    {
        using var _ = account.Hold();
        foreach (var reward in rewards)
            Earn(account, reward, now);
    }

    private static void Earn(PlayerAccount account, Reward reward, long now)
    {
        var amount = (int)reward.Amount;
        switch (reward.Category)
        {
            case RewardCategory.Currency when reward.Type == "soft":
                account.Wallet.EarnGold(amount);
                break;
            case RewardCategory.Currency when reward.Type == "hard":
                account.Wallet.EarnGems(amount);
                break;
            case RewardCategory.Energy:
                EventEnergyRules.Earn(account, reward.Amount, now);
                break;
            case RewardCategory.Character:
                CharacterRules.Earn(account, reward.Type, amount);
                break;
            case RewardCategory.Treats:
                CharacterRules.EarnTreats(account, reward.Type, amount);
                break;
            case RewardCategory.Skin:
                CharacterRules.EarnSkin(account, reward.Type, reward.Amount);
                break;
            case RewardCategory.PrimalInstinct:
                CharacterRules.EarnPrimalInstinct(account, reward.ReceiverChar, reward.Type);
                break;
            case RewardCategory.Item:
                ItemRules.Earn(account, reward.Type, reward.ReceiverChar, amount);
                break;
            case RewardCategory.Sticker:
                StickerRules.Earn(account, reward.Type);
                break;
            case RewardCategory.UnlockFeature:
                FeatureRules.Unlock(account, reward.Type);
                break;
        }
    }
}
