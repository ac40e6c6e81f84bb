using Game.Match.Health;
using Game.Match.Hosting;

namespace Game.Match.Flow;

/// <summary>What whoever tries something out may do to a match, on servers that allow it.</summary>
public sealed partial class MatchCheats(MatchReferee referee)
{
    [Dependency] private partial ServerDefines Defines { get; }

    private const int PlayerDamage = 2000;
    private const int BotDamage = 20_000;

    /// <summary>No bot takes a step.</summary>
    public bool AreBotsStill { get; private set; }

    /// <summary>No bot fights.</summary>
    public bool AreBotsPeaceful { get; private set; }

    private PlayersCollection Players => referee.PlayersCollection;

    public void ToggleAllBotsMovement() => AreBotsStill ^= Defines.CheatsEnabled;

    public void ToggleAllBotsAttack() => AreBotsPeaceful ^= Defines.CheatsEnabled;

    /// <summary>Hurts the first player of the match badly.</summary>
    public void KillPlayer()
    {
        if (Defines.CheatsEnabled && Players.AllInGamePlayers is [var first, ..])
            Hurt(first, PlayerDamage);
    }

    /// <summary>Kills bots and guards.</summary>
    /// <param name="spared">How many stay, bots before guards.</param>
    public void KillAllBots(int spared = 0)
    {
        foreach (var bot in Defines.CheatsEnabled ? [.. Players.BotsInGame, .. Players.GuardsInGame] : Array.Empty<SceneObject>())
        {
            if (--spared < 0)
                Hurt(bot, BotDamage);
        }
    }

    /// <summary>Ends the lobby in two seconds.</summary>
    public void ForceStartMatch()
    {
        if (Defines.CheatsEnabled && referee.State == MatchState.Lobby)
            referee.StartSoon();
    }

    /// <summary>Keeps a player's result back until the match ends, so that he can come back to look on.</summary>
    public void ForceReconnectAsSpectator(string playerId)
    {
        if (Defines.CheatsEnabled)
            referee.Notices.Reports.Hold(playerId);
    }

    private static void Hurt(SceneObject player, int damage)
    {
        if (player.GetComponent<HealthController>() is { } health)
            health.TakeDamage(damage, null, ChangeHealthOrigin.Unknown, bypassInvincibility: false, isCritical: false);
    }
}
