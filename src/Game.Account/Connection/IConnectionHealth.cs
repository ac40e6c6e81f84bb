using Game.Account.Routes;
using Protos;

namespace Game.Account.Connection;

/// <summary>Checks that the server answers, and returns its time.</summary>
[Routes("metagame.playerHandler")]
public interface IConnectionHealth
{
    [OffQueue, Panics, ChangesNothing] Task<TimestampUTCAnswer> HealthCheck();
}
