/*
 * Holds the game's own content against the account configuration, since the two refer to each
 * other by plain keys that the compiler cannot check. The constructor loads both for every test:
 * the content through ContentAssets and the configuration through LocalMetagameConfigClient. The
 * tests then compare keys and counts in the two, or run real rules on them, such as buying the
 * whole upgrade tree or applying weapon bonuses. A failure usually means that one side was edited
 * without the other.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Configuration;
using Game.Account.Rewards;
using Game.Account.Subscriptions;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Pools;
using Game.Match.Rulesets;
using Game.Match.Skills;
using Game.Match.Stickers;
using Game.Platform.Assets;
using Game.Platform.Sound;
using Game.Testing;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Tests.Configuration;

/// <summary>The configuration that comes with the game must fit the game's content.</summary>
public sealed class GameConfigContentTests : RuntimeTest
{
    private readonly GameConfig _content;
    private readonly ConfigGameInfo _config;

    public GameConfigContentTests()
    {
        // The types are registered before the content that uses them is read.
        ContentTypes.Include(typeof(GameConfig).Assembly);
        _content = new GameConfig(new ContentAssets());
        _config = LocalMetagameConfigClient.GetLocalGameConfig();
    }

    [Fact]
    public void Every_character_can_be_chosen_and_upgraded()
    {
        var characters = _content.Find<CharactersConfigObject>()!;
        // With every configured character allowed, Setup must leave the full list in its order. A
        // character that exists in the content but not in the configuration would drop out and
        // fail the next check.
        characters.Setup([.. _config.ConfigChars.Select(static character => new AllowedCharConfig(character))]);
        Assert.Equal(characters.CharactersData, characters.CharacterObjects);
        Assert.All(_config.ConfigChars, character => Assert.All(character.Skins, skin => Assert.True(characters.HasCharacterReady(character.Id, skin.Id))));
        // Both key lists are sorted, so a character without weapon upgrades fails just as upgrades
        // without a character do.
        Assert.Equal(_config.ConfigChars.Select(static character => character.Id).Order(), _config.ConfigCharUpgrade.CharWeapons.Keys.Order());
        Assert.All(characters.CharactersData, character =>
            Assert.Contains(character.ControllerTemplate!.GetComponents<PrimalInstinct>(), instinct => instinct.ID == CharacterRules.GetPrimalInstinct(character.Key)));
    }

    [Fact]
    public void Every_character_gets_through_the_whole_upgrade_tree()
    {
        // One fixed time serves both the configuration and the purchases, so the result does not
        // depend on the day of the run.
        const long now = 1_900_000_000;
        var account = new PlayerAccount(new MetagameConfigCollection(_config, now));
        var tree = account.Config.CharacterUpgradeConfig;
        // One account buys for all characters in turn, so its gold has to last for the whole loop.
        account.Wallet.EarnGold(int.MaxValue);
        foreach (var character in _config.ConfigChars)
        {
            // The units for the highest level are earned up front, so that a purchase is not held
            // up by missing units.
            CharacterRules.Earn(account, character.Id, tree.PowerUnitsRequiredByLevel(tree.MaxLevel));
            // The list is fetched once and has to be the account's live one: Buy takes the bought
            // level out and opens the next ones. The loop ends when nothing is left to buy, so a
            // copy here would never run empty.
            for (var open = UpgradeRules.GetOrCreate(account, character.Id).Upgrades.LevelsUnlocked; open.Count > 0;)
            {
                var level = tree.GetConfigCharUpgradeLevel(open[0])!;
                var gifts = UpgradeRules.Buy(account, character.Id, level.Level, now, new Chance()).Rewards;
                // Gifts must come exactly when the level announces an item, a skin or a sticker; a
                // gift without an announcement fails, too.
                Assert.Equal(level.HasItemAsReward || level.HasSkinAsReward || level.HasStickerAsReward, gifts.Count > 0);
                Assert.All(gifts.Where(static gift => gift.Category == RewardCategory.Sticker), gift => Assert.True(account.Config.StickerConfig.StickerCanBeUsedByChar(gift.Type, character.Id)));

                // Screens compute from the level which item slots are open.
                var known = new MetagameCharacter(account, character.Id);
                // Both bounds are allowed: after a purchase the loadout may still have the size
                // that belongs to the level below, or already that of the current one.
                Assert.InRange(known.LoadoutSize, account.Config.ItemConfig.GetAvailableLoadouts(known.Level - 1), account.Config.ItemConfig.GetAvailableLoadouts(known.Level));
            }

            var upgrade = UpgradeRules.Find(account, character.Id)!;
            Assert.True(upgrade.HasEverMaxedOut);
            // The speed upgrades bought must equal the number of steps in the progressions. A step
            // that no level in the tree grants would leave the count short.
            Assert.Equal((_config.ConfigCharUpgrade.GroundSpeedProgression.Count, _config.ConfigCharUpgrade.WaterSpeedProgression.Count), ((int)upgrade.GroundSpeed, (int)upgrade.WaterSpeed));

            // The weapons' upgrades must reach the highest level: weaker weapons would do too little damage to players of that level.
            Assert.Equal([(uint)tree.MaxLevel, (uint)tree.MaxLevel, (uint)tree.MaxLevel], new[] { upgrade.Weapon1, upgrade.Weapon2, upgrade.Weapon3 }.Select(static weapon => weapon.Damage));
        }
    }

    [Fact]
    public void What_is_kept_on_disk_gives_the_same_and_is_made_anew_when_damaged()
    {
        var file = Path.Combine(Runtime.Options.CacheFolder, "game-config");
        // The file is there already, because the constructor has called GetLocalGameConfig.
        var kept = File.ReadAllBytes(file);
        Assert.Equal(_config, LocalMetagameConfigClient.GetLocalGameConfig());

        byte[] damaged = [.. kept];
        // Flips a single bit near the end. The length stays the same, so the damage shows only in
        // the content.
        damaged[^20] ^= 1;
        File.WriteAllBytes(file, damaged);
        Assert.Equal(_config, LocalMetagameConfigClient.GetLocalGameConfig());
        // Returning the right configuration is not enough: the damaged file must also have been
        // replaced, byte for byte.
        Assert.Equal(kept, File.ReadAllBytes(file));
    }

    [Fact]
    public void The_first_point_for_each_weapon_upgrade_changes_the_weapon()
    {
        var bonuses = _content.Find<ItemWeaponPropertyData>()!;
        foreach (var character in _content.Find<CharactersConfigObject>()!.CharactersData)
        {
            var inventory = character.ControllerTemplate!.GetComponent<GameInventoryController>()!;
            BaseSkillBehaviour[] behaviours = [inventory.FirstWeaponBehaviour!, inventory.SecondWeaponBehaviour!, inventory.ThirdWeaponBehaviour!];
            // Weapons and upgrades are paired by position, so the configuration must list them in
            // the order of the three weapon slots. Zip stops at the shorter list without an error.
            foreach (var (behaviour, upgrade) in behaviours.Zip(_config.ConfigCharUpgrade.CharWeapons[character.Key].ConfigCharUpgradeWeapon))
            {
                foreach (var attribute in upgrade.Attributes)
                {
                    // Starts from fresh data for every attribute, so that an earlier bonus cannot
                    // hide one that does nothing.
                    var data = new NetworkData();
                    data.Set((byte)behaviour.Category, NetworkDataType.Category);
                    behaviour.AddInfoNetworkData(SkillRarity.Rare, data);
                    var weapon = new SkillProfile(data);
                    var before = weapon.GetProfileData().Data;
                    // Progression holds factors, while Apply takes the gain over 1: a first factor
                    // of 1.05 is handed over as 0.05.
                    bonuses.Apply(WeaponAttributeKeys.GetWeaponAttributeKey(upgrade.WeaponId, attribute.AttributeId), weapon, attribute.Progression[0] - 1);
                    // Compares the stored data, so a bonus that is lost when the value is rounded
                    // for storage counts as no change. Players would pay for such a point and get
                    // nothing.
                    Assert.False(before.SequenceEqual(weapon.GetProfileData().Data), $"{behaviour.Name}: {attribute.AttributeId}");
                }
            }
        }
    }

    [Fact]
    public void Game_modes_have_rulesets_of_their_size_and_rewards_for_every_place()
    {
        var items = new MetagameConfigCollection(_config, now: 0).ItemConfig;
        var modes = _config.ConfigGameMode.Slots.SelectMany(static slot => slot.GameModes).ToArray();
        // The order counts as well as the names, slot by slot.
        Assert.Equal(["solo", "trio", "deathmatch", "duo"], modes.Select(static mode => mode.Key));
        Assert.All(modes, mode =>
        {
            var ruleset = _content.GetRuleset(ruleset => ruleset.RulesetName == mode.Key)!;
            var size = ruleset.LocalConfigData!;
            // The sizes are written down twice, in the ruleset and in the game mode, and must
            // agree.
            Assert.Equal((size.NumTeams, size.PlayersPerTeam, size.NumGuards), ((int)mode.TotalTeams, (int)mode.TeamSize, (int)mode.NumberOfGuards));

            var rewards = _config.ConfigGameMode.MatchRewards[mode.RewardTag];
            // Each range of trophies needs its own row of gains and losses.
            Assert.Equal(rewards.TrophyRanges.Count, rewards.TrophyDeltasByRange.Count);

            // Guards take ranks, too. In modes with respawns, there are four results instead: the best player, victory, draw and defeat.
            var places = mode.Key == "deathmatch" ? 4 : (size.NumTeams * size.PlayersPerTeam) + size.NumGuards;
            // Rows must fit exactly: four teams of three with two guards would need 4 * 3 + 2 = 14
            // entries. The chest units below may be more.
            Assert.All(rewards.TrophyDeltasByRange, row => Assert.Equal(places, row.Row.Count));
            Assert.True(rewards.ChestUnits.Count >= places);

            // Players are told which items do nothing in a mode. Only in matches without respawns do teammates lie on the ground until somebody helps.
            Assert.Equal(mode.TeamSize > 1, items.IsAllowedInGameMode("doctors_coat", mode));
            Assert.Equal(mode.TeamSize > 1 && !ruleset.ShouldRespawn, items.IsAllowedInGameMode("instant_revive", mode));
        });
    }

    [Fact]
    public void The_upgrade_tree_is_one_way_from_bottom_to_top()
    {
        // Throws if two levels share an identifier.
        var levels = _config.ConfigCharUpgrade.Levels.ToDictionary(static level => level.Level);
        // A level names a single parent, so two levels that both list it as a child cannot both
        // pass.
        Assert.All(levels.Values, level => Assert.All(level.Children, child => Assert.Equal(level.Level, levels[child].Parent)));
        Assert.Equal("", Assert.Single(levels.Values, static level => level.Parent.Length == 0).Parent);
        // Every step of the trunk must exist, from "1.0" up to the highest level followed by ".0".
        Assert.All(Enumerable.Range(1, (int)_config.ConfigCharUpgrade.MaxLevel), root => Assert.Contains($"{root}.0", levels.Keys));
        Assert.Contains(levels.Values, static level => level.Prize?.Reward == "primal_instinct_unlock");
    }

    [Fact]
    public void Rewards_stickers_and_reasons_exist()
    {
        var chests = _config.ConfigChest.Groups["default"].Types_;
        var leagues = _config.ConfigLeagues.Count - 1;
        Assert.NotEmpty(chests["tutorial"].Soft);
        // The list has one entry fewer than there are leagues: ten leagues need nine.
        Assert.All(chests.Values, chest => Assert.Equal(leagues, chest.Soft.Count));

        // Gathers what the trophy road, the characters' steps and the shop can hand out. A road or
        // a shop section added elsewhere in the configuration has to be joined in here to be
        // checked.
        var rewards = _config.ConfigTrophyRoad.Roads["group_a"].Steps.Concat(_config.ConfigTrophyRoad.CharSteps).SelectMany(static step => step.Rewards)
            .Concat(_config.ConfigStore.ProductSections.Values.SelectMany(static section => section.Products).SelectMany(static product => product.Rewards));
        // Categories that are not listed yield false, so a new kind of reward fails until its rule
        // is added. The reward itself is the message.
        Assert.All(rewards, reward => Assert.True(reward.Category switch
        {
            RewardCategory.Chest => chests.ContainsKey(reward.Type),
            RewardCategory.Character => reward.Type is "locked" or "unlocked" || _config.ConfigChars.Any(character => character.Id == reward.Type),
            RewardCategory.Currency => reward.Type is "soft" or "hard",
            RewardCategory.Item => reward.Type == ProtoRewardExtension.PreferUnlocked || _config.ConfigItems.Items.Any(item => item.Key == reward.Type),
            RewardCategory.Subscription => SubscriptionRules.GetDays(reward.Type) > 0,
            RewardCategory.Sticker => reward.Type == "mastery_sticker" && Enum.IsDefined((StickerType)reward.Amount),
            _ => false,
        }, reward.ToString()));
        var texts = TextsIn("en");
        // The reasons are keys of texts; a missing one would leave the player without a readable
        // reason.
        Assert.All(_config.ConfigReport.Reasons.Values, reason => Assert.Contains(reason, texts.Keys));
        var stickers = _content.Find<StickersConfigObject>()!;
        Assert.All(_config.ConfigSticker.Stickers, sticker => Assert.True(stickers.GetStickerSprite(sticker.Key).Exists() && stickers.GetStickerSound(sticker.Key) != SoundType.None, sticker.Key));
        Assert.All(_config.ConfigSticker.DefaultStickerDeck, key => Assert.Contains(_config.ConfigSticker.Stickers, sticker => sticker.Key == key));
    }

    [Fact]
    public void Matches_that_are_played_have_pools_for_skills_that_exist()
    {
        var pools = _content.Find<AllGamePoolsConfig>()!;
        Assert.Null(pools.GetPoolConfig(MatchType.Server));
        // Runs over the enum itself, so a new type of match needs a pool or must be excluded here.
        // A type without one fails on the null result.
        foreach (var type in Enum.GetValues<MatchType>().Except([MatchType.None, MatchType.Server]))
            Assert.All(pools.GetPoolConfig(type)!.DroppableRenderers, pool => Assert.True(_content.SkillsConfig.HasSkillObject(pool.SkillCategory, pool.SkillSubCategory)));
    }

    /// <summary>
    /// The fixed seed makes purchases repeatable; each new instance starts the same sequence again.
    /// </summary>
    private sealed class Chance() : Random(1);
}
