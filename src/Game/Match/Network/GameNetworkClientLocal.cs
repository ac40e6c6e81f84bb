using Game.Metagame.Caches;

namespace Game.Match.Network;

/// <summary>The player of a match that this program itself hosts.</summary>
public sealed class GameNetworkClientLocal(MetagamePlayerCache playerCache) : GameNetworkClient(playerCache)
{
    public override string MatchId => "local-match";

    public override void Connect()
    {
        Client.Disconnect();
        RegisterHandlers();
        Client.ConnectLocal();
    }

    /// <summary>Host and player share the arena, so that nobody has to name it.</summary>
    public override void Ready() => ReadyWithScene();
}
