using Game.Account.Configuration;
using Game.Metagame.Connection;
using Game.Metagame.Players;

namespace Thicket.Roles;

/// <summary>What a player's program needs to reach his account, wherever that is.</summary>
internal static class AccountServices
{
    /// <param name="host">Names the server; the player has an account for each.</param>
    public static void Set(string host, IMetagameDialer dialer, IMetagameConfigClient configs)
    {
        var runtime = Runtime.Current;
        runtime.Set(dialer);
        runtime.Set(configs);
        runtime.Set(new Player(host));
        runtime.Set<IMetagameClient>(new MetagameClient(host));
    }
}
