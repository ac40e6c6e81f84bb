using Protos;

namespace Backend.Seasons;

/// <summary>What a feature begins anew with each season. Like a handler, it is made from the <see cref="Hosting.Visit"/>; a handler may be one.</summary>
internal interface ISeasonPart
{
    /// <summary>The trophies are those of the new season already.</summary>
    /// <param name="reset">Tells the player's program what has changed.</param>
    void Begin(SeasonReset reset);
}
