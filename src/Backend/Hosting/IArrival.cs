using Protos;

namespace Backend.Hosting;

/// <summary>What a feature does when a player logs in. Like a handler, it is made from the <see cref="Visit"/>; a handler may be one.</summary>
internal interface IArrival
{
    /// <summary>Furnishes an account that has just been made.</summary>
    /// <param name="tutorial">How the player says that he has played before; nothing need be true.</param>
    void Begin(SyncPlayerArgs tutorial)
    {
    }

    /// <summary>Brings the account up to date before the player sees it.</summary>
    void Refresh()
    {
    }

    /// <summary>Begins to wait for what happens to a player at a certain moment while he is there. Called again when the machine's clock was put right.</summary>
    /// <remarks><see cref="World.Later"/> takes names for that.</remarks>
    void Await()
    {
    }

    /// <summary>Adds what the player's program wants to know beside the sections of the account.</summary>
    void Complete(AuthenticatePlayerAnswer answer)
    {
    }
}
