using Protos;

namespace Backend.Hosting;

/// <summary>A feature's part in a player's login. Like a handler, it is constructed
/// from the <see cref="Visit"/>, and a handler may implement it.</summary>
internal interface IArrival
{
    /// <summary>Fills an account that has just been created.</summary>
    /// <param name="tutorial">The player's progress in the tutorial as the client reports it, unverified.</param>
    void Begin(SyncPlayerArgs tutorial)
    {
    }

    /// <summary>Brings the account up to date before the player sees it.</summary>
    void Refresh()
    {
    }

    /// <summary>Schedules what has to happen at a certain time while the player is
    /// online. Called again when the machine's clock has been corrected.</summary>
    /// <remarks>Give the timers of <see cref="World.Later"/> names, so that a second call replaces the first.</remarks>
    void Await()
    {
    }

    /// <summary>Adds data that the client needs at login, beside the account's sections.</summary>
    void Complete(AuthenticatePlayerAnswer answer)
    {
    }
}
