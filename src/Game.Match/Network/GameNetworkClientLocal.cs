using Game.Account.Connection;

namespace Game.Match.Network;

/// <summary>The client of a match that this program itself hosts.</summary>
/// <param name="matchId">The id of the match. The default is the id of matches that no account server knows.</param>
public sealed class GameNetworkClientLocal(IPlayerCredentials player, string matchId = GameNetworkClientLocal.PracticeId) : GameNetworkClient(player)
{
    public const string PracticeId = "local-match";

    public override string MatchId => matchId;

    public override void Connect()
    {
        Client.Disconnect();
        // Connected at once, before there is a referee who could admit the player. That happens in Start.
        Client.ConnectLocal();
        RegisterHandlers();
    }

    /// <summary>Skips the loading of the arena, which host and client share.</summary>
    public override void Ready()
    {
        if (Client.IsReady || !Client.IsConnected)
            return;

        Client.Ready();
        SendReadyLater();
    }
}
