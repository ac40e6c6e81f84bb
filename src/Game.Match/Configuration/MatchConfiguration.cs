/*
 * Hands each section of one ConfigGameInfo message to the configuration object that the current
 * Runtime holds for it. Those objects are updated in place rather than replaced, so code that
 * already holds one keeps a valid reference.
 */
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Prestige;
using Protos;

namespace Game.Match.Configuration;

/// <summary>Passes the metagame server's configuration on to the configuration classes that matches read.</summary>
public static class MatchConfiguration
{
    public static void Take(ConfigGameInfo config)
    {
        var runtime = Runtime.Current;
        runtime.Get<MetagameGameModeConfig>().UpdateConfig(config.ConfigGameMode);
        // Battle settings arrive as two sections, which go to the same object in one call.
        runtime.Get<MetagameBattleConfig>().UpdateConfig(config.ConfigBattle, config.ConfigBattleEU21);
        runtime.Get<MetagameCharacterConfig>().UpdateConfig(config.ConfigChars);
        runtime.Get<MetagameCharacterUpgradeConfig>().UpdateConfig(config.ConfigCharUpgrade);
        runtime.Get<MetagameItemConfig>().UpdateConfig(config.ConfigItems);
        runtime.Get<MetagamePrestigeConfig>().UpdateConfig(config.ConfigPrestige);
    }
}
