using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Stickers;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Protos;

namespace Game.Account.Rewards;

/// <summary>Decides what a player gets where a reward leaves it open. Only the server does.</summary>
public static class RandomRewards
{
    /// <summary>Draws what rewards leave open, and gives them.</summary>
    /// <returns>What the player has got.</returns>
    public static List<Reward> Earn(PlayerAccount account, IEnumerable<Reward> rewards, long now, Random random)
    {
        var drawn = new List<Reward>();
        foreach (var reward in rewards)
            drawn.Add(Draw(account, [reward], now, random, drawn).FirstOrDefault() ?? Replace(reward));

        RewardRules.Earn(account, drawn, now);
        return drawn;
    }

    /// <summary>The rewards with everything drawn; what they were before stays noted in them.</summary>
    /// <param name="promised">What the player will get besides, and does not want twice.</param>
    /// <returns>Without those of which nothing is left that the player could get.</returns>
    public static List<Reward> Draw(PlayerAccount account, IEnumerable<Reward> rewards, long now, Random random, IReadOnlyCollection<Reward>? promised = null)
    {
        var drawn = new List<Reward>(promised ?? []);
        foreach (var reward in rewards)
        {
            var result = reward.Clone();
            if (!NeedsDraw(reward) || Fill(account, result, drawn, now, random))
                drawn.Add(result);
        }

        return drawn[(promised?.Count ?? 0)..];
    }

    /// <summary>The reward does not say exactly what it is.</summary>
    public static bool NeedsDraw(Reward reward) => reward.IsRandomReward || (reward.IsItem && !reward.HasReceiverChar) || reward is { IsSticker: true, Type: "" };

    /// <summary>The skins of a tier that a player can still draw.</summary>
    public static IEnumerable<(string CharId, uint SkinId)> FindSkins(PlayerAccount account, uint tier, long now) =>
        from charId in FindOwned(account)
        from skin in account.Config.CharacterConfig.GetConfigForId(charId)?.Skins ?? []
        where skin.IsEnabledOnMetagameCycle && skin.Tier == tier && MetagameCharacterConfig.IsSkinConfigEnabled(skin, now) && !CharacterRules.HasSkin(account, charId, skin.Id)
        select (charId, skin.Id);

    /// <summary>Who has everything gets gems for a skin, as many as one costs, and gold for all else.</summary>
    private static Reward Replace(Reward reward) => new() { Category = RewardCategory.Currency, Type = reward.IsSkin ? "hard" : "soft", Amount = 100 };

    private static bool Fill(PlayerAccount account, Reward reward, List<Reward> before, long now, Random random)
    {
        if (reward.IsRandomReward)
            reward.TypeOrigin = reward.Type;

        switch (reward.Category)
        {
            case RewardCategory.Character:
                return Choose(reward, FindCharacters(account, reward, before, now), random);
            case RewardCategory.Treats:
                return Choose(reward, FindHungry(account, now), random);
            case RewardCategory.Skin:
                var skins = FindSkins(account, reward.Rarity, now).Where(skin => !before.Exists(other => other.IsSkin && other.Type == skin.CharId && other.Amount == skin.SkinId)).ToArray();
                if (skins.Length == 0)
                    return false;

                (reward.Type, reward.Amount) = skins[random.Next(skins.Length)];
                return true;
            case RewardCategory.Sticker:
                return Choose(reward, FindStickers(account, before), random);
            case RewardCategory.PrimalInstinct:
                if (!Choose(reward, FindCharactersWithoutInstinct(account, before), random))
                    return false;

                (reward.ReceiverChar, reward.Type) = (reward.Type, CharacterRules.GetPrimalInstinct(reward.Type));
                return true;
            case RewardCategory.Item:
                return FillItem(account, reward, now, random);
            default:
                return false;
        }
    }

    private static bool FillItem(PlayerAccount account, Reward reward, long now, Random random)
    {
        var config = account.Config.ItemConfig;
        var owners = FindOwned(account).Where(charId => !reward.HasReceiverChar || reward.ReceiverChar == charId);
        var keys = reward.IsRandomReward ? FindItems(account, (MetagameRarityType)reward.Rarity, now) : [reward.Type];
        var choices = (from key in keys from owner in owners where config.IsAllowedToUse(key, owner) select (Key: key, Owner: owner)).ToArray();
        var preferred = choices.Where(choice => reward.Type switch
        {
            ProtoRewardExtension.Locked => !ItemRules.Has(account, choice.Key, choice.Owner),
            ProtoRewardExtension.Unlocked or ProtoRewardExtension.PreferUnlocked => ItemRules.Find(account, choice.Key, choice.Owner) is { } item && item.Level < config.MaxLevel,
            _ => true,
        }).ToArray();
        if (choices.Length == 0)
            return false;

        var pool = preferred.Length > 0 ? preferred : choices;
        (reward.Type, reward.ReceiverChar) = pool[random.Next(pool.Length)];
        return true;
    }

    /// <summary>Those of the leagues that the player has seen, as long as there are any.</summary>
    private static string[] FindItems(PlayerAccount account, MetagameRarityType rarity, long now)
    {
        var config = account.Config.ItemConfig;
        var items = config.Keys.Where(key => config.GetRarity(key) == rarity && config.IsItemEnabled(key, now) && !config.IsItemEarlyAccess(key, now)).ToArray();
        var league = account.Config.LeagueConfig.GetLeagueForScore((int)account.Player.Data.MaxTrophies);
        var open = items.Where(key => config.GetLeague(key) <= league).ToArray();
        return open.Length > 0 ? open : items;
    }

    private static bool Choose(Reward reward, IEnumerable<string> pool, Random random)
    {
        string[] choices = [.. pool];
        if (choices.Length == 0)
            return false;

        reward.Type = choices[random.Next(choices.Length)];
        return true;
    }

    /// <summary>Who has everybody gets tokens in the place of somebody new.</summary>
    private static IEnumerable<string> FindCharacters(PlayerAccount account, Reward reward, List<Reward> before, long now)
    {
        var lacked = FindLacked(account, now).Where(charId => !before.Exists(other => other.IsCharacter && other.Type == charId)).ToArray();
        return reward.Type == ProtoRewardExtension.Locked && lacked.Length > 0 ? lacked : FindOwned(account);
    }

    private static IEnumerable<string> FindOwned(PlayerAccount account) => account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).Select(static character => character.Id);

    /// <summary>Those of the leagues that the player has seen, as long as there are any; whom the trophy road will bring him only when nobody else is left.</summary>
    private static IEnumerable<string> FindLacked(PlayerAccount account, long now)
    {
        var config = account.Config.CharacterConfig;
        var lacked = config.Chars.Select(static character => character.Id).Where(charId => !CharacterRules.Has(account, charId) && config.CharExists(charId, now) && !config.IsCharEarlyAccess(charId, now)).ToArray();
        if (TrophyRoadRules.PromisesStarter(account) && lacked.Except(TutorialConstants.InitialCharacters).ToArray() is { Length: > 0 } others)
            lacked = others;

        var (league, isNewRoad) = (account.Config.LeagueConfig.GetLeagueForScore((int)account.Player.Data.MaxTrophies), account.HasNewCharacterLeagues);
        var open = lacked.Where(charId => config.GetCharLeague(charId, isNewRoad) <= league).ToArray();
        return open.Length > 0 ? open : lacked;
    }

    /// <summary>Whom the player has begun to win over comes before all others, so that he gets there.</summary>
    private static IEnumerable<string> FindHungry(PlayerAccount account, long now)
    {
        var hungry = FindLacked(account, now).Where(charId => CharacterRules.WantsTreats(account, charId)).ToArray();
        var begun = hungry.Where(charId => CharacterRules.Find(account, charId) is { Treats: > 0 }).ToArray();
        return begun.Length > 0 ? begun : hungry;
    }

    private static IEnumerable<string> FindCharactersWithoutInstinct(PlayerAccount account, List<Reward> before) =>
        FindOwned(account).Where(charId => !CharacterRules.HasPrimalInstinct(account, charId, CharacterRules.GetPrimalInstinct(charId))
            && !before.Exists(other => other.IsPrimalInstinct && other.ReceiverChar == charId));

    private static IEnumerable<string> FindStickers(PlayerAccount account, List<Reward> before) =>
        from sticker in account.Config.StickerConfig.Stickers
        where !StickerRules.Has(account, sticker.Key) && !before.Exists(other => other.IsSticker && other.Type == sticker.Key)
            && (sticker.Category != StickerCategory.Character || FindOwned(account).Any(charId => MetagameStickerConfig.StickerCanBeUsedByChar(sticker, charId)))
        select sticker.Key;
}
