using Game.Account;

namespace Backend.Hosting;

/// <summary>A feature's data beside the accounts that follows from them, such as a ranking.
/// Like a handler, it is constructed from the <see cref="Visit"/>.</summary>
internal interface IChangePart
{
    /// <summary>Runs whenever changes of the player's account are stored, in the same transaction.</summary>
    void Follow(IReadOnlySet<ISection> changed);
}
