using Protos;

namespace Backend.Matches;

/// <summary>What a feature has to do with matches. Like a handler, it is made from the <see cref="Hosting.Visit"/>; a handler may be one.</summary>
internal interface IMatchPart
{
    /// <summary>Adds what match servers want to know of a player who comes.</summary>
    /// <param name="mode">What he is going to play.</param>
    void Enter(GetPlayerProfileAnswer profile, DataGameMode mode)
    {
    }

    /// <summary>Takes in how a match ended for the player. It is called once for each match.</summary>
    void Leave(PlayerExitArgs result)
    {
    }
}
