using System.Globalization;
using Game.Account.AbTests;
using Game.Account.Missions;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Characters;

/// <summary>Buys the upgrades of characters.</summary>
/// <remarks>A level requires a number of tokens, which are not spent. The upgrades within a level cost gold.</remarks>
public static class UpgradeRules
{
    /// <summary>A character's upgrades; null if it has none.</summary>
    public static CharacterUpgrade? Find(PlayerAccount account, string charId) => account.Inventory.Data.CharacterUpgrades.FirstOrDefault(upgrade => upgrade.Id == charId);

    /// <summary>A character's upgrades; the initial state if the account has no entry. The result may not be part of the account.</summary>
    public static CharacterUpgrade Get(PlayerAccount account, string charId) => Find(account, charId) ?? Create(account, charId);

    public static CharacterUpgrade GetOrCreate(PlayerAccount account, string charId)
    {
        if (Find(account, charId) is { } known)
            return known;

        var upgrade = Create(account, charId);
        account.Inventory.Data.CharacterUpgrades.Add(upgrade);
        return upgrade;
    }

    /// <summary>True if the player may buy a whole level at once.</summary>
    public static bool IsUpgradeAllEnabled(PlayerAccount account) =>
        account.IsAbTestFeatureOn("upgrade_all_enabled") && account.Player.Data.League >= account.Config.CharacterUpgradeConfig.MinPlayerLeagueToUpgradeAll;

    /// <summary>Unlocks the next level of each character ahead of its turn if the player may buy whole levels, else locks it again.</summary>
    public static void OpenNextLevels(PlayerAccount account)
    {
        var isEnabled = IsUpgradeAllEnabled(account);
        foreach (var upgrade in account.Inventory.Data.CharacterUpgrades)
            OpenNextLevel(account, upgrade, isEnabled);
    }

    /// <summary>The present price of a node in gold, including discounts.</summary>
    public static int GetPrice(PlayerAccount account, string charId, ConfigCharUpgradeLevel level, long now)
    {
        var discount = UpgradeManiaRules.GetDiscount(account, charId, level.RootLevelValue, now);
        return discount > 0 ? (int)MathF.Floor(level.GoldCost - level.GoldCost * discount) : (int)level.GoldCost;
    }

    /// <summary>The lowest upgrade that the character lacks and that costs gold; null if it has all.</summary>
    public static ConfigCharUpgradeLevel? FindNextForGold(PlayerAccount account, string charId)
    {
        var reached = Get(account, charId).Upgrades.LevelsReached;
        return account.Config.CharacterUpgradeConfig.Levels.FirstOrDefault(level => level.GoldCost > 0 && !reached.Contains(level.Level));
    }

    /// <summary>The upgrades that the character lacks on the level below. They are bought together with the given level.</summary>
    public static IReadOnlyList<ConfigCharUpgradeLevel> GetMissing(PlayerAccount account, string charId, ConfigCharUpgradeLevel root)
    {
        var reached = Get(account, charId).Upgrades.LevelsReached;
        return [.. account.Config.CharacterUpgradeConfig.GetConfigCharUpgradePerLevel($"{root.RootLevelValue - 1}.0").Where(level => !reached.Contains(level.Level))];
    }

    public static int GetPriceOfAll(PlayerAccount account, string charId, ConfigCharUpgradeLevel root, long now) =>
        GetMissing(account, charId, root).Sum(level => GetPrice(account, charId, level, now));

    /// <summary>True if the character has reached the node before this one and the player can pay.</summary>
    public static bool CanBuy(PlayerAccount account, string charId, ConfigCharUpgradeLevel level, long now) =>
        CharacterRules.Has(account, charId) && Get(account, charId).Upgrades.LevelsReached is var reached && !reached.Contains(level.Level) && reached.Contains(level.Parent)
            && CanPay(account, charId, level, GetPrice(account, charId, level, now));

    /// <summary>Buys one node of the tree.</summary>
    /// <exception cref="RequestException">The node cannot be bought now.</exception>
    public static CharacterUpgradeAnswer Buy(PlayerAccount account, string charId, string levelName, long now, Random random)
    {
        var level = GetLevel(account, levelName);
        Require(CanBuy(account, charId, level, now), $"{charId} cannot have {levelName} now.");
        return Buy(account, charId, [level], GetPrice(account, charId, level, now), now, random);
    }

    /// <summary>True if the player may buy this level at once, with all missing upgrades of the level below, and can pay.</summary>
    public static bool CanBuyAll(PlayerAccount account, string charId, ConfigCharUpgradeLevel root, long now) =>
        IsUpgradeAllEnabled(account) && CharacterRules.Has(account, charId) && root.IsRootLevel && root.RootLevelValue == Get(account, charId).GetNextRootLevel()
            && CanPay(account, charId, root, GetPriceOfAll(account, charId, root, now));

    /// <summary>True if the player can pay for any node or whole level.</summary>
    public static bool CanBuyAnything(PlayerAccount account, string charId, long now) =>
        CharacterRules.Has(account, charId) && Get(account, charId).Upgrades.LevelsUnlocked.Select(account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel).OfType<ConfigCharUpgradeLevel>()
            .Any(level => CanBuy(account, charId, level, now) || CanBuyAll(account, charId, level, now));

    /// <summary>Buys a level with all missing upgrades of the level below.</summary>
    /// <exception cref="RequestException">The level cannot be bought now.</exception>
    public static CharacterUpgradeAnswer BuyAll(PlayerAccount account, string charId, string levelName, long now, Random random)
    {
        var root = GetLevel(account, levelName);
        Require(CanBuyAll(account, charId, root, now), $"{charId} cannot come to {levelName} at once.");
        return Buy(account, charId, [.. GetMissing(account, charId, root), root], GetPriceOfAll(account, charId, root, now), now, random);
    }

    /// <summary>Gives a character one node for free, if the node exists.</summary>
    public static void Give(PlayerAccount account, string charId, string levelName, long now, Random random)
    {
        if (account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(levelName) is { } level && !GetOrCreate(account, charId).Upgrades.LevelsReached.Contains(levelName))
            Reach(account, charId, [level], now, random);
    }

    /// <summary>Raises a character to a level, counted from 1, with all upgrades below it, for free.</summary>
    public static void Raise(PlayerAccount account, string charId, int level, long now, Random random)
    {
        var reached = GetOrCreate(account, charId).Upgrades.LevelsReached;
        var tree = account.Config.CharacterUpgradeConfig;
        var levels = Enumerable.Range(1, level).SelectMany(root => tree.GetConfigCharUpgradePerLevel($"{root}.0")).Where(node => !reached.Contains(node.Level) && (node.IsRootLevel || node.RootLevelValue < level));
        Reach(account, charId, levels.ToArray(), now, random);
    }

    /// <summary>The item, skin or sticker that a node gives, if any. The player may already have it.</summary>
    public static Reward? GetGift(PlayerAccount account, string charId, ConfigCharUpgradeLevel level)
    {
        if (level.HasItemAsReward)
        {
            // The node stores the rarity as "rarity_3".
            var rarity = uint.Parse(level.Prize.Info.Split('_')[^1], CultureInfo.InvariantCulture);
            return new Reward { Category = RewardCategory.Item, Type = ProtoRewardExtension.Locked, Amount = level.Prize.Amount, Rarity = rarity, ReceiverChar = charId };
        }

        return level.HasSkinAsReward ? new Reward { Category = RewardCategory.Skin, Type = charId, Amount = (uint)account.Config.CharacterUpgradeConfig.GetSkinIdForChar(charId) }
            : level.HasStickerAsReward ? new Reward { Category = RewardCategory.Sticker, Type = level.Prize.Info.Replace("charid", charId, StringComparison.Ordinal), Amount = 1 }
            : null;
    }

    /// <summary>Applies the player's new distribution of a weapon's points. The rest of the request is ignored.</summary>
    /// <exception cref="RequestException">The player has fewer points, or an attribute cannot take them.</exception>
    public static void SpreadPoints(PlayerAccount account, string charId, IReadOnlyCollection<WeaponUpgrade> wanted)
    {
        Require(CharacterRules.Has(account, charId), $"The player does not have {charId}.");
        var config = account.Config.CharacterUpgradeConfig;
        var upgrade = GetOrCreate(account, charId);
        foreach (var weapon in wanted)
        {
            var own = upgrade.GetWeapon(weapon.WeaponId);
            var available = own.UsedPoints + own.WeaponPointsAvailable;
            var used = weapon.Skills.Values.Sum(static points => (long)points);
            Require(own.WeaponId.Length > 0 && used <= available && weapon.Skills.All(skill => skill.Value <= (config.GetAttribute(own.WeaponId, skill.Key)?.MaxUpgrades ?? 0)), $"{weapon.WeaponId} of {charId} has other points.");

            foreach (var attribute in own.Skills.Keys.ToArray())
                own.Skills[attribute] = weapon.Skills.TryGetValue(attribute, out var points) ? points : 0;

            own.WeaponPointsAvailable = (uint)(available - own.UsedPoints);
        }

        account.Inventory.Touch();
    }

    /// <summary>Copies the server's result of a purchase into the client's account.</summary>
    public static void TakeOver(PlayerAccount account, string charId, CharacterUpgradeAnswer answer, long now)
    {
        var isHigher = false;
        if (CharacterRules.Find(account, charId) is { } character)
        {
            isHigher = answer.CharLevel > character.Level;
            (character.Level, character.LoadoutSize) = ((uint)answer.CharLevel, (uint)answer.LoadoutSize);
        }

        var upgrades = account.Inventory.Data.CharacterUpgrades;
        if (Find(account, charId) is { } known)
            upgrades[upgrades.IndexOf(known)] = answer.CharUpgrade;
        else
            upgrades.Add(answer.CharUpgrade);

        account.Inventory.Touch();
        CountLevel(account, isHigher, now);
    }

    private static void OpenNextLevel(PlayerAccount account, CharacterUpgrade upgrade, bool isEnabled)
    {
        var (reached, unlocked) = (upgrade.Upgrades.LevelsReached, upgrade.Upgrades.LevelsUnlocked);
        if (account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel($"{upgrade.GetNextRootLevel()}.0") is not { } next
            || reached.Contains(next.Parent) || unlocked.Contains(next.Level) == isEnabled)
            return;

        if (isEnabled)
            unlocked.Add(next.Level);
        else
            unlocked.Remove(next.Level);

        account.Inventory.Touch();
    }

    private static CharacterUpgrade Create(PlayerAccount account, string charId) => CharacterUpgradeExtensions.Create(account.Config.CharacterUpgradeConfig, charId, IsUpgradeAllEnabled(account));

    private static ConfigCharUpgradeLevel GetLevel(PlayerAccount account, string levelName) =>
        account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(levelName) ?? throw new RequestException(QuenzaCodes.NotFound, $"There is no {levelName}.");

    private static bool CanPay(PlayerAccount account, string charId, ConfigCharUpgradeLevel level, int price) =>
        account.Wallet.Gold >= price && (!level.IsRootLevel || CharacterRules.Find(account, charId)!.Amount >= level.PowerUnitsCost);

    private static CharacterUpgradeAnswer Buy(PlayerAccount account, string charId, IEnumerable<ConfigCharUpgradeLevel> levels, int price, long now, Random random)
    {
        account.Wallet.SpendGold(price);
        var character = CharacterRules.Find(account, charId)!;
        var level = character.Level;
        var rewards = Reach(account, charId, levels, now, random);
        CountLevel(account, character.Level > level, now);
        return new CharacterUpgradeAnswer { CharUpgrade = Find(account, charId)!.Clone(), Rewards = { rewards }, LoadoutSize = (int)character.LoadoutSize, CharLevel = (int)character.Level };
    }

    /// <summary>Counts an upgrade for missions. Only a higher level counts, not the upgrades within a level.</summary>
    private static void CountLevel(PlayerAccount account, bool isHigher, long now) => MissionRules.Count(account, MetagameMissionsType.UpgradeChars, isHigher ? 1 : 0, now);

    /// <returns>The items, skins and stickers that the player gets.</returns>
    private static List<Reward> Reach(PlayerAccount account, string charId, IEnumerable<ConfigCharUpgradeLevel> levels, long now, Random random)
    {
        var (character, upgrade) = (CharacterRules.Find(account, charId)!, GetOrCreate(account, charId));
        var gifts = levels.Select(level => Reach(account, character, upgrade, level)).OfType<Reward>().ToArray();
        var rewards = RandomRewards.Earn(account, gifts, now, random);
        OpenNextLevel(account, upgrade, IsUpgradeAllEnabled(account));
        upgrade.HasEverMaxedOut |= upgrade.IsMaxedOut(account.Config.CharacterUpgradeConfig);
        account.Inventory.Touch();
        return rewards;
    }

    private static Reward? Reach(PlayerAccount account, DataCharacter character, CharacterUpgrade upgrade, ConfigCharUpgradeLevel level)
    {
        var (reached, unlocked) = (upgrade.Upgrades.LevelsReached, upgrade.Upgrades.LevelsUnlocked);
        reached.Add(level.Level);
        unlocked.Remove(level.Level);
        unlocked.Add(level.Children.Where(child => !reached.Contains(child) && !unlocked.Contains(child)).ToArray());
        if (level.IsRootLevel)
            character.Level = Math.Max(character.Level, (uint)level.RootLevelValue - 1);

        if (level.Prize is not { } prize)
            return null;

        if (level.HasDamageImprovementAsReward)
            upgrade.GetWeapon(WeaponNumberExtensions.GetWeaponNumber(prize.Damage)).Damage += prize.Amount;
        else if (level.HasAttributeImprovementAsReward)
            upgrade.GetWeapon(WeaponNumberExtensions.GetWeaponNumber(prize.Skill)).WeaponPointsAvailable += prize.Amount;
        else if (prize.Speed == "ground")
            upgrade.GroundSpeed++;
        else if (prize.Speed == "water")
            upgrade.WaterSpeed++;
        else if (level.HasAnItemSlotAsReward)
            character.LoadoutSize++;
        else if (level.HasAPrimalInstinctSlotAsReward)
            upgrade.PrimalInstinctUnlocked = true;

        return GetGift(account, character.Id, level);
    }

    private static void Require(bool isMet, string reason)
    {
        if (!isMet)
            throw new RequestException(QuenzaCodes.PreconditionFailed, reason);
    }
}
