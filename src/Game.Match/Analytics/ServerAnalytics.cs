/*
 * Describes how a participant's match ended and posts it as JSON to the configured address.
 * ServerMatchFinish checks that an address is set, Describe gathers the values from the player's
 * profile and components, and SendEvent turns them into text and sends them. The result of the
 * request is not looked at, so callers learn nothing about success or failure.
 */
using System.Globalization;
using Game.Match.Bots;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Google.Protobuf;
using Protos;

namespace Game.Match.Analytics;

/// <summary>Sends events of the match server to the analytics collector. Events that get lost are not sent again.</summary>
public static partial class ServerAnalytics
{
    private const int TimeoutSeconds = 30;

    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial ServerDefines Defines { get; }

    /// <summary>
    /// Each value becomes culture-independent text, so 1.5 is sent as "1.5" on any server, and null
    /// becomes an empty string. If a name occurs twice, the later value wins.
    /// </summary>
    public static void SendEvent(string eventName, IEnumerable<KeyValuePair<string, object?>> parameters)
    {
        var args = new SendEventArgs { Name = eventName };
        foreach (var (name, value) in parameters)
            args.Props[name] = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

        WebRequest.PostJson(Defines.HttpMetaAddr, JsonFormatter.Default.Format(args), TimeoutSeconds).Send();
    }

    /// <summary>Reports the end of the match for a player, a bot or a guard.</summary>
    public static void ServerMatchFinish(PlayerController player, int placement)
    {
        // Without an address the description is not even built. The player must have a profile and
        // a PlayerStatsController by now, as both are used without a null check.
        if (Defines.HttpMetaAddr.Length > 0)
            SendEvent("ServerMatchFinish", Describe(player, player.Profile!, player.GetComponent<PlayerStatsController>()!, placement));
    }

    private static Dictionary<string, object?> Describe(PlayerController player, PlayerProfile profile, PlayerStatsController stats, int placement)
    {
        // The bot controller may be absent, which is why it is checked again before its strategy
        // is read.
        var (position, bot) = (player.Transform.Position, player.GetComponent<PlayerBotController>());
        // The position keeps only the ground plane, X and Z: (12.5, 3, -4) is sent as "(12.50,
        // -4.00)".
        var parameters = new Dictionary<string, object?>
        {
            ["matchId"] = GameNetworkServer.CurrentMatchId,
            ["placement"] = placement,
            ["position"] = string.Create(CultureInfo.InvariantCulture, $"({position.X:0.00}, {position.Z:0.00})"),
            ["gameMode"] = Core.CurrentRuleset.GameModeType,
            ["character"] = profile.CharacterKey,
            ["level"] = profile.CharacterLevel,
            ["trophiesPlayer"] = profile.Score,
            ["trophiesCharacter"] = profile.CharScore,
            ["usedHeal"] = stats.MedkitsUsed,
            ["numberOfKills"] = stats.Kills,
            ["killsGuards"] = stats.KillsGuard,
            ["killsBots"] = stats.KillsBots,
            ["killsRealPlayers"] = stats.KillsRealPlayers,
            ["matchTime"] = stats.TimeSurvivedInSeconds,
            ["userId"] = profile.PlayerId,
            ["name"] = profile.Name,
            ["league"] = profile.League,
            ["playerOrBot"] = player.IsBot ? "bot" : "realPlayer",
            ["difficult"] = bot.Exists() ? (int)bot.Strategy : 0,
            ["weapons"] = player.GetComponent<GameInventoryController>() is { } inventory ? inventory.GetWeaponsAnalytics() : "",
            ["serverRegion"] = Defines.RoomRegion,
        };
        // The key is left out entirely when there are no items. Otherwise items are joined as key
        // and level, such as "a:2|b:1".
        if (profile.Items.Items.Count > 0)
            parameters["items"] = string.Join('|', profile.Items.Items.Select(static item => $"{item.Key}:{item.Level}"));

        return parameters;
    }
}
