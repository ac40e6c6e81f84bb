using Protos;

namespace Backend.Matches;

/// <summary>A feature's part in matches. Like a handler, it is constructed from
/// the <see cref="Hosting.Visit"/>, and a handler may implement it.</summary>
internal interface IMatchPart
{
    /// <summary>Adds the feature's data to the profile that match servers get of an arriving player.</summary>
    /// <param name="mode">The game mode that the player is going to play.</param>
    void Enter(GetPlayerProfileAnswer profile, DataGameMode mode)
    {
    }

    /// <summary>Processes the player's result. Called once for each match.</summary>
    void Leave(PlayerExitArgs result)
    {
    }
}
