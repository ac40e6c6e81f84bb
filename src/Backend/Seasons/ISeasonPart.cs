using Protos;

namespace Backend.Seasons;

/// <summary>A feature's reset at the start of a season. Like a handler, it is constructed
/// from the <see cref="Hosting.Visit"/>, and a handler may implement it.</summary>
internal interface ISeasonPart
{
    /// <summary>Called after the player's trophies have been reset for the new season.</summary>
    /// <param name="reset">Receives the changes that the client is told.</param>
    void Begin(SeasonReset reset);
}
