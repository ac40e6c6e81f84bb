using Game.Account;
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Items;
using Protos;

namespace Backend.Matches;

/// <summary>Creates bots with upgrades, items and trophies like those of a player in the match.</summary>
/// <param name="mode">The game mode of the match. Bots have no items that are useless in it.</param>
internal sealed class BotMaker(MetagameConfigCollection config, DataGameMode mode, long now, Random random)
{
    private const int MaxTrophyDifference = 30;

    /// <param name="peer">The player whose level and trophies the bot gets, slightly varied.</param>
    public PersistentBot Make(string charId, PlayerAccount peer)
    {
        var model = CharacterRules.Find(peer, peer.Inventory.Data.SelectedCharId) ?? new DataCharacter();
        var level = Math.Clamp((int)model.Level + random.Next(-1, 2), 0, Math.Max(0, config.CharacterUpgradeConfig.MaxLevel - 1));
        var profile = Describe(Raise(charId, level + 1));
        var score = Math.Max(0, (int)model.Trophies + random.Next(-MaxTrophyDifference, MaxTrophyDifference + 1));
        return new PersistentBot
        {
            Id = $"BotId_{random.Next(1_000_000_000)}",
            CharId = charId,
            Score = score,
            Level = level,
            Strategy = ChooseStrategy((int)peer.Player.Data.Trophies),
            Items = new BotProfileItems { Items = { profile.Items.Items.Select(item => new BotProfileItem { Id = config.ItemConfig.GetId(item.Key), Level = item.Level }) } },
            ProfileCharacterUpgrade = profile.CharacterUpgrade,
            PrestigeTitle = config.PrestigeConfig.GetTitleForScore(score),
            SkinId = (int)profile.ActiveCharSkin,
        };
    }

    private GetPlayerProfileAnswer Describe(PlayerAccount bot)
    {
        var profile = new GetPlayerProfileAnswer();
        MatchProfileRules.Describe(bot, profile, mode);
        return profile;
    }

    /// <summary>The same choice as match servers make for their own bots.</summary>
    public static BotStrategy ChooseStrategy(int trophies) => trophies switch
    {
        < 40 => BotStrategy.Onboarding,
        < 200 => BotStrategy.Noob,
        < 450 => BotStrategy.Simple,
        < 900 => BotStrategy.Pro,
        _ => BotStrategy.Master,
    };

    /// <summary>Creates an account for the bot and buys the upgrades that a player of this level usually has.</summary>
    private PlayerAccount Raise(string charId, int level)
    {
        var bot = new PlayerAccount(config);
        CharacterRules.Earn(bot, charId, tokens: 0);
        CharacterRules.Select(bot, charId);
        UpgradeRules.Raise(bot, charId, level, now, random);

        var skins = CharacterRules.Find(bot, charId)!.Skins;
        CharacterRules.Wear(bot, charId, skins[random.Next(skins.Count)]);
        var items = LoadoutRules.FindSpareItems(bot, charId).Where(key => config.ItemConfig.IsAllowedInGameMode(key, mode)).Take(LoadoutRules.CountEmptySlots(bot, charId));
        foreach (var item in items.ToArray())
            LoadoutRules.Swap(bot, charId, from: "", item);

        var upgrade = UpgradeRules.Get(bot, charId);
        if (upgrade.PrimalInstinctUnlocked)
            CharacterRules.EarnPrimalInstinct(bot, charId, CharacterRules.GetPrimalInstinct(charId));

        foreach (var weapon in new[] { upgrade.Weapon1, upgrade.Weapon2, upgrade.Weapon3 })
            Spread(weapon);

        return bot;
    }

    private void Spread(WeaponUpgrade weapon)
    {
        while (weapon.Skills.Keys.Where(attribute => weapon.CanIncreaseAttribute(attribute, config.CharacterUpgradeConfig)).ToArray() is { Length: > 0 } open)
            weapon.IncreaseAttribute(open[random.Next(open.Length)], config.CharacterUpgradeConfig);
    }
}
