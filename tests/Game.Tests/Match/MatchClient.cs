using Game.Match.Network;
using Game.Metagame.Caches;
using Game.Metagame.Connection;

namespace Game.Tests.Match;

/// <summary>The client of a side, which <see cref="MatchWorld"/> itself connects.</summary>
internal sealed class MatchClient() : GameNetworkClient(new MetagamePlayerCache(new Player("token", "id")))
{
    public override void Connect()
    {
    }
}
