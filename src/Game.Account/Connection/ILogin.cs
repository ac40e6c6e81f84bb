using Game.Account.Routes;
using Protos;

namespace Game.Account.Connection;

/// <summary>Logs a player in, and creates an account if there is none.</summary>
[Routes("metagame.playerHandler")]
public interface ILogin
{
    /// <summary>The account has changed in a way that the client cannot compute itself, so the client has to reload it.</summary>
    static readonly Push<DefaultAnswer> Outdated = new("metagame.playerHandler.outdated");

    /// <summary>The server ends the connection, and tells the player why when his program logs in again.</summary>
    static readonly Push<DefaultAnswer> SentAway = new("metagame.playerHandler.sentAway");

    [OffQueue, ChangesNothing, RefusesByCode(QuenzaCodes.Created)] Task<AuthenticatePlayerAnswer> Authenticate(AuthenticatePlayerArgs args);
}
