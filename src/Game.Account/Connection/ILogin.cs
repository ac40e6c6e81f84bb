using Game.Account.Routes;
using Protos;

namespace Game.Account.Connection;

/// <summary>Opens a player's account, or makes one for somebody who has none.</summary>
[Routes("metagame.playerHandler")]
public interface ILogin
{
    /// <summary>Something has changed the account of which the player's program cannot know: it has to log in again.</summary>
    static readonly Push<DefaultAnswer> Outdated = new("metagame.playerHandler.outdated");

    [OffQueue, ChangesNothing, RefusesByCode(QuenzaCodes.Created)] Task<AuthenticatePlayerAnswer> Authenticate(AuthenticatePlayerArgs args);
}
