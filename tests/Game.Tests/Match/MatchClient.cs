using Game.Match.Network;

namespace Game.Tests.Match;

/// <summary>The client of a side, which <see cref="MatchWorld"/> itself connects.</summary>
internal sealed class MatchClient : GameNetworkClient
{
    public override void Connect()
    {
    }
}
