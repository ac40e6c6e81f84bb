namespace Game.Account.Routes;

/// <summary>Names a request that may change something, so that it can be sent again when its answer got lost, and is done once (idempotency key).</summary>
/// <param name="Name">No other request of the player has it.</param>
/// <param name="Heard">He knows how all those went that his program has named before, up to this one.</param>
/// <param name="IsInDoubt">It has left before, and may have been done.</param>
public readonly record struct Deed(ulong Name, ulong Heard, bool IsInDoubt)
{
    /// <summary>A program begins anywhere, and counts on from there.</summary>
    private const ulong MostOfOneProgram = 1UL << 32;

    /// <summary>Whether the player knows how an earlier one went.</summary>
    public bool Settles(ulong earlier) => Heard - earlier < MostOfOneProgram;
}
