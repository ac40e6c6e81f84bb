namespace Game.Match.Network;

/// <summary>The player of a match that this program itself hosts.</summary>
public sealed class GameNetworkClientLocal(IPlayerCredentials player) : GameNetworkClient(player)
{
    public override string MatchId => "local-match";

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
