using Game.Account.Routes;
using Protos;

namespace Game.Account.Connection;

/// <summary>Shows that a server is there, and what time it has.</summary>
[Routes("metagame.playerHandler")]
public interface IConnectionHealth
{
    [OffQueue, Panics, ChangesNothing] Task<TimestampUTCAnswer> HealthCheck();
}
