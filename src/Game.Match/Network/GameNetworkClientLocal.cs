using Game.Account.Connection;

namespace Game.Match.Network;

/// <summary>The player of a match that this program itself hosts.</summary>
/// <param name="matchId">By default the match is one that no server of accounts knows.</param>
public sealed class GameNetworkClientLocal(IPlayerCredentials player, string matchId = GameNetworkClientLocal.PracticeId) : GameNetworkClient(player)
{
    public const string PracticeId = "local-match";

    public override string MatchId => matchId;

    public override void Connect()
    {
        Client.Disconnect();
        // The connection stands at once, when nobody leads the match yet who could let the player in: Start does that.
        Client.ConnectLocal();
        RegisterHandlers();
    }

    /// <summary>Host and player share the arena, so that nobody has to name it.</summary>
    public override void Ready()
    {
        if (Client.IsReady || !Client.IsConnected)
            return;

        Client.Ready();
        SendReadyLater();
    }
}
