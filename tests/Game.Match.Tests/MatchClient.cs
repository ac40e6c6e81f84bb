using Game.Account.Connection;
using Game.Match.Network;

namespace Game.Match.Tests;

/// <summary>The client of a side. <see cref="MatchWorld"/> connects it.</summary>
internal sealed class MatchClient() : GameNetworkClient(new PlayerCredentials("token", "id"))
{
    public override void Connect()
    {
    }
}
