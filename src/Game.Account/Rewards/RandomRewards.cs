using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Stickers;
using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Protos;

namespace Game.Account.Rewards;

/// <summary>Draws rewards that leave open exactly what the player gets. Only the server does this.</summary>
public static class RandomRewards
{
    /// <summary>Draws rewards and gives them to the player.</summary>
    /// <returns>The drawn rewards.</returns>
    public static List<Reward> Earn(PlayerAccount account, IEnumerable<Reward> rewards, long now, Random random)
    {
        var decided = Decide(account, rewards, now, random);
        RewardRules.Earn(account, decided, now);
        return decided;
    }

    /// <summary>Returns one definite reward for each given reward. A reward that the player cannot use is replaced by gold or gems.</summary>
    /// <param name="promised">Other rewards that the player will get, which are not drawn again.</param>
    public static List<Reward> Decide(PlayerAccount account, IEnumerable<Reward> rewards, long now, Random random, IReadOnlyCollection<Reward>? promised = null)
    {
        var decided = new List<Reward>(promised ?? []);
        foreach (var reward in rewards)
            decided.Add(Draw(account, [reward], now, random, decided).FirstOrDefault() ?? Replace(reward));

        return decided[(promised?.Count ?? 0)..];
    }

    /// <summary>The reward that the player can expect: the original one, or the gold or gems that will replace it.</summary>
    /// <remarks>For a player without characters it is always the original, since the player will have chosen one by then.</remarks>
    public static Reward Foresee(PlayerAccount account, Reward reward, long now) =>
        !FindOwned(account).Any() || (NeedsDraw(reward) ? FindChoices(account, reward, [], now).Any() : RewardUtils.CanUse(account, reward)) ? reward : Replace(reward);

    /// <summary>Draws rewards. Each drawn reward also records its original type.</summary>
    /// <param name="promised">Other rewards that the player will get, which are not drawn again.</param>
    /// <returns>The drawn rewards, without those that the player cannot use.</returns>
    public static List<Reward> Draw(PlayerAccount account, IEnumerable<Reward> rewards, long now, Random random, IReadOnlyCollection<Reward>? promised = null)
    {
        var drawn = new List<Reward>(promised ?? []);
        foreach (var reward in rewards)
        {
            if (!NeedsDraw(reward))
            {
                if (RewardUtils.CanUse(account, reward))
                    drawn.Add(reward.Clone());
            }
            else if (FindChoices(account, reward, drawn, now).ToArray() is { Length: > 0 } choices)
            {
                var chosen = choices[random.Next(choices.Length)];
                drawn.Add(new Reward(reward) { Type = chosen.Type, TypeOrigin = reward.IsRandomReward ? reward.Type : reward.TypeOrigin, ReceiverChar = chosen.Receiver, Amount = chosen.Amount });
            }
        }

        return drawn[(promised?.Count ?? 0)..];
    }

    /// <summary>True if the reward leaves open exactly what the player gets.</summary>
    public static bool NeedsDraw(Reward reward) => reward.IsRandomReward || (reward.IsItem && !reward.HasReceiverChar) || reward is { IsSticker: true, Type: "" };

    /// <summary>The skins of a tier that the player can still get.</summary>
    public static IEnumerable<(string CharId, uint SkinId)> FindSkins(PlayerAccount account, uint tier, long now) =>
        from charId in FindOwned(account)
        from skin in account.Config.CharacterConfig.GetConfigForId(charId)?.Skins ?? []
        where skin.IsEnabledOnMetagameCycle && skin.Tier == tier && MetagameCharacterConfig.IsSkinConfigEnabled(skin, now) && !CharacterRules.HasSkin(account, charId, skin.Id)
        select (charId, skin.Id);

    /// <summary>The gold or gems that replace a useless reward, about as much as the shop asks for it.</summary>
    private static Reward Replace(Reward reward) => reward switch
    {
        { IsSkin: true } or { IsWholeCharacter: true } => Money("hard", 100),
        { IsSticker: true } => Money("hard", 30),
        { IsCharacter: true } or { IsItem: true } => Money("soft", 10 * reward.Amount * Math.Max(1, reward.Rarity)),
        { Category: RewardCategory.BattlePassPoints } => Money("soft", 5 * reward.Amount),
        _ => Money("soft", 100),
    };

    private static Reward Money(string type, uint amount) => new() { Category = RewardCategory.Currency, Type = type, Amount = amount };

    /// <summary>All things that a reward can be for this player.</summary>
    private static IEnumerable<Choice> FindChoices(PlayerAccount account, Reward reward, List<Reward> before, long now)
    {
        return reward.Category switch
        {
            RewardCategory.Character => FindCharacters(account, reward, before, now).Select(Name),
            RewardCategory.Treats => FindHungry(account, now).Select(Name),
            RewardCategory.Sticker => FindStickers(account, before).Select(Name),
            RewardCategory.Skin =>
                from skin in FindSkins(account, reward.Rarity, now)
                where !before.Exists(other => other.IsSkin && other.Type == skin.CharId && other.Amount == skin.SkinId)
                select new Choice(skin.CharId, reward.ReceiverChar, skin.SkinId),
            RewardCategory.PrimalInstinct => FindCharactersWithoutInstinct(account, before).Select(charId => new Choice(CharacterRules.GetPrimalInstinct(charId), charId, reward.Amount)),
            RewardCategory.Item => FindItems(account, reward, now).Select(item => new Choice(item.Key, item.Owner, reward.Amount)),
            _ => [],
        };

        Choice Name(string type) => new(type, reward.ReceiverChar, reward.Amount);
    }

    /// <summary>Items that a character lacks or can still upgrade. If the reward asks for
    /// only new or only owned ones, the others are used when there are none.</summary>
    private static IEnumerable<(string Key, string Owner)> FindItems(PlayerAccount account, Reward reward, long now)
    {
        var config = account.Config.ItemConfig;
        var owners = FindOwned(account).Where(charId => !reward.HasReceiverChar || reward.ReceiverChar == charId).ToArray();
        var levels = account.Items.Data.Items.ToDictionary(static item => (item.Key, item.BelongsTo), static item => item.Level);
        var items =
            from key in reward.IsRandomReward ? config.Keys.Where(key => (uint)config.GetRarity(key) == reward.Rarity && config.IsItemEnabled(key, now) && !config.IsItemEarlyAccess(key, now)) : [reward.Type]
            from owner in owners
            where config.IsAllowedToUse(key, owner) && levels.GetValueOrDefault((key, owner)) < config.MaxLevel
            select (Key: key, Owner: owner);
        if (!reward.IsRandomReward)
            return items;

        // Prefer items of leagues that the player has reached.
        var league = account.Config.LeagueConfig.GetLeagueForScore((int)account.Player.Data.MaxTrophies);
        var all = items.ToArray();
        var open = Prefer(all, item => config.GetLeague(item.Key) <= league);
        return Prefer(open, item => levels.ContainsKey(item) != (reward.Type == ProtoRewardExtension.Locked));
    }

    private static T[] Prefer<T>(T[] choices, Func<T, bool> isBetter) => choices.Where(isBetter).ToArray() is { Length: > 0 } better ? better : choices;

    /// <remarks>Tokens preferably go to a character that needs all of them for its highest level.</remarks>
    private static IEnumerable<string> FindCharacters(PlayerAccount account, Reward reward, List<Reward> before, long now) => reward.Type == ProtoRewardExtension.Locked
        ? FindLacked(account, now).Where(charId => !before.Exists(other => other.IsCharacter && other.Type == charId))
        : Prefer([.. FindOwned(account).Where(charId => CharacterRules.WantsTokens(account, charId))], charId => account.Config.CharacterUpgradeConfig.GetRemainingAmountToMax(new MetagameCharacter(account, charId).Amount) >= reward.Amount);

    private static IEnumerable<string> FindOwned(PlayerAccount account) => account.Inventory.Data.Characters.Where(static character => character.IsUnlocked).Select(static character => character.Id);

    /// <summary>Characters that the player lacks, preferably from leagues that the player has reached.
    /// Starters that the trophy road will give are used only if no others are left.</summary>
    private static IEnumerable<string> FindLacked(PlayerAccount account, long now)
    {
        var config = account.Config.CharacterConfig;
        var lacked = config.Chars.Select(static character => character.Id).Where(charId => !CharacterRules.Has(account, charId) && config.CharExists(charId, now) && !config.IsCharEarlyAccess(charId, now)).ToArray();
        if (TrophyRoadRules.PromisesStarter(account) && lacked.Except(TutorialConstants.InitialCharacters).ToArray() is { Length: > 0 } others)
            lacked = others;

        var (league, isNewRoad) = (account.Config.LeagueConfig.GetLeagueForScore((int)account.Player.Data.MaxTrophies), account.HasNewCharacterLeagues);
        return Prefer(lacked, charId => config.GetCharLeague(charId, isNewRoad) <= league);
    }

    /// <summary>Characters that the player can unlock with treats. Those with some
    /// treats already are preferred, so that one of them gets complete.</summary>
    private static IEnumerable<string> FindHungry(PlayerAccount account, long now)
    {
        var hungry = FindLacked(account, now).Where(charId => CharacterRules.WantsTreats(account, charId)).ToArray();
        return Prefer(hungry, charId => CharacterRules.Find(account, charId) is { Treats: > 0 });
    }

    private static IEnumerable<string> FindCharactersWithoutInstinct(PlayerAccount account, List<Reward> before) =>
        FindOwned(account).Where(charId => !CharacterRules.HasPrimalInstinct(account, charId, CharacterRules.GetPrimalInstinct(charId))
            && !before.Exists(other => other.IsPrimalInstinct && other.ReceiverChar == charId));

    private static IEnumerable<string> FindStickers(PlayerAccount account, List<Reward> before) =>
        from sticker in account.Config.StickerConfig.Stickers
        where !StickerRules.Has(account, sticker.Key) && !before.Exists(other => other.IsSticker && other.Type == sticker.Key)
            && (sticker.Category != StickerCategory.Character || FindOwned(account).Any(charId => MetagameStickerConfig.StickerCanBeUsedByChar(sticker, charId)))
        select sticker.Key;

    /// <param name="Amount">The amount, or the number of a skin.</param>
    private readonly record struct Choice(string Type, string Receiver, uint Amount);
}
