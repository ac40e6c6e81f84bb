using Game.Account.Routes;
using Protos;

namespace Game.Account.Connection;

/// <summary>Opens a player's account, or makes one for somebody who has none.</summary>
[Routes("metagame.playerHandler")]
public interface ILogin
{
    [OffQueue, RefusesByCode(QuenzaCodes.Created)] Task<AuthenticatePlayerAnswer> Authenticate(AuthenticatePlayerArgs args);
}
