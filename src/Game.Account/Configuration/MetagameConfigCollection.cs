/*
 * Holds one settings object per game feature and fills them all from a single downloaded
 * configuration message. The constructor and later refreshes both go through UpdateConfig, which
 * stores the message in Source and then hands each feature its own section, in a fixed order. Some
 * features also take the current time, or the league settings that were refreshed earlier in the
 * same pass. Sections that the message lacks are null, and only some are replaced by an empty
 * message on the way.
 */
using Game.Account.AbTests;
using Game.Account.Ads;
using Game.Account.BattlePass;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Clans;
using Game.Account.Collections;
using Game.Account.Events;
using Game.Account.Friends;
using Game.Account.Items;
using Game.Account.Leagues;
using Game.Account.Matches;
using Game.Account.Missions;
using Game.Account.Modes;
using Game.Account.PiggyBank;
using Game.Account.Players;
using Game.Account.Prestige;
using Game.Account.Reports;
using Game.Account.Seasons;
using Game.Account.Shop;
using Game.Account.Stickers;
using Game.Account.Subscriptions;
using Game.Account.TrophyRoad;
using Protos;

namespace Game.Account.Configuration;

/// <summary>The game configuration by feature. Times are in Unix seconds.</summary>
/// <remarks>A new configuration updates the same objects, so references to them stay valid.</remarks>
public sealed class MetagameConfigCollection
{
    /// <summary>
    /// Property initializers run before this body, so every feature object exists by the time
    /// UpdateConfig fills it.
    /// </summary>
    public MetagameConfigCollection(ConfigGameInfo config, long now) => UpdateConfig(config, now);

    /// <summary>The configuration as the server sent it.</summary>
    public ConfigGameInfo Source { get; private set; } = null!;

    /// <summary>
    /// Each feature object is created once and refreshed in place. A new feature needs both a
    /// property here and a call in UpdateConfig, or it keeps its initial state.
    /// </summary>
    public MetagamePlayerConfig PlayerConfig { get; } = new();
    public MetagameCharacterConfig CharacterConfig { get; } = new();
    public MetagameCharacterUpgradeConfig CharacterUpgradeConfig { get; } = new();
    public MetagameChestConfig ChestConfig { get; } = new();
    public MetagameMissionConfig MissionConfig { get; } = new();
    public MetagameLeagueConfig LeagueConfig { get; } = new();
    public MetagameStoreConfig StoreConfig { get; } = new();
    public MetagameItemConfig ItemConfig { get; } = new();
    public MetagameBattleConfig BattleConfig { get; } = new();
    public MetagameTrophyRoadConfig TrophyRoadConfig { get; } = new();
    public MetagamePiggyBankConfig PiggyBankConfig { get; } = new();
    public MetagameGooglePlayPassConfig GooglePlayPassConfig { get; } = new();
    public MetagameClanConfig ClanConfig { get; } = new();
    public MetagameSubscriptionConfig SubscriptionConfig { get; } = new();
    public MetagameAdsConfig AdsConfig { get; } = new();
    public MetagameSeasonConfig SeasonConfig { get; } = new();
    public MetagameLiveOpsEventsConfig LiveOpsEventsConfig { get; } = new();
    public MetagameStickerConfig StickerConfig { get; } = new();
    public MetagamePrestigeConfig PrestigeConfig { get; } = new();
    public MetagameBattlePassRoadConfig BattlePassRoadConfig { get; } = new();
    public MetagameGameModeConfig GameModeConfig { get; } = new();
    public MetagameRemoteMigrationPopupConfig AccountMigrationConfig { get; } = new();
    public MetagameReportConfig ReportConfig { get; } = new();
    public MetagameAbTestConfig AbTestConfig { get; } = new();
    public MetagameScheduledDiscountConfig ScheduledDiscountConfig { get; } = new();
    public MetagameRelationshipConfig RelationshipConfig { get; } = new();
    public MetagameCollectionsConfig CollectionsConfig { get; } = new();

    /// <summary>Applies a new configuration. The order matters, since some features read others that were updated before.</summary>
    public void UpdateConfig(ConfigGameInfo config, long now)
    {
        // Set before the features, so if one of the updates throws, Source and the features above
        // it are already new while those below keep their old values. The empty messages
        // substituted below are not written back, so a section missing from the message stays null
        // in Source.
        Source = config;
        PlayerConfig.UpdateConfig(config.ConfigPlayer);
        CharacterConfig.UpdateConfig(config.ConfigChars, now);
        CharacterUpgradeConfig.UpdateConfig(config.ConfigCharUpgrade);
        ChestConfig.UpdateConfig(config.ConfigChest);
        MissionConfig.UpdateConfig(config.ConfigMissions);
        // Must run before TrophyRoadConfig and GameModeConfig, which receive this object and would
        // otherwise see the leagues of the previous configuration, or none on the first pass.
        LeagueConfig.UpdateConfig(config.ConfigLeagues, config.ConfigLeagueMultiplier);
        StoreConfig.UpdateConfig(config.ConfigStore, config.ConfigOffers);
        // An absent protobuf section is null. The empty message gives the feature default values
        // and empty lists instead, so items of an earlier configuration are not kept by skipping
        // the call.
        ItemConfig.UpdateConfig(config.ConfigItems ?? new ConfigItems());
        // Only the first argument has a fallback; the second is passed on as null when absent.
        BattleConfig.UpdateConfig(config.ConfigBattle ?? new ConfigBattle(), config.ConfigBattleEU21);
        TrophyRoadConfig.UpdateConfig(config.ConfigTrophyRoad, LeagueConfig, config.ConfigEvents);
        PiggyBankConfig.UpdateConfig(config.ConfigPiggyBank);
        GooglePlayPassConfig.UpdateConfig(config.ConfigGooglePlayPass);
        ClanConfig.UpdateConfig(config.ConfigClan);
        // Both arguments come from the store section that StoreConfig also reads. Without that
        // section, both are null.
        SubscriptionConfig.UpdateConfig(config.ConfigStore?.Subscription, config.ConfigStore?.SubscriptionBundle);
        AdsConfig.UpdateConfig(config.ConfigAds, config.ConfigAdsLuckySpin, config.ConfigAdsInterstitial);
        SeasonConfig.UpdateConfig(config.ConfigSeason);
        LiveOpsEventsConfig.UpdateConfig(config.ConfigEvents);
        StickerConfig.UpdateConfig(config.ConfigSticker, now);
        PrestigeConfig.UpdateConfig(config.ConfigPrestige ?? new ConfigPrestige());
        BattlePassRoadConfig.UpdateConfig(config.ConfigBattlePass);
        // Needs the leagues from above, and shares the events section with TrophyRoadConfig and
        // LiveOpsEventsConfig.
        GameModeConfig.UpdateConfig(config.ConfigGameMode ?? new ConfigGameMode(), config.ConfigEvents, now, LeagueConfig);
        AccountMigrationConfig.UpdateConfig(config.ConfigMigrationPopup);
        ReportConfig.UpdateConfig(config.ConfigReport);
        AbTestConfig.UpdateConfig(config.ConfigAbTests);
        ScheduledDiscountConfig.UpdateConfig(config.ConfigScheduledDiscount);
        RelationshipConfig.UpdateConfig(config.ConfigRelationship);
        CollectionsConfig.UpdateConfig(config.ConfigCollections);
    }
}
