namespace Game.Account.Routes;

/// <summary>The idempotency key of a request that may change something: if the answer
/// is lost, the client retries the request, and it is still carried out once.</summary>
/// <param name="Name">Unique among the player's requests.</param>
/// <param name="Heard">The client has received the answers to all its requests up to this name.</param>
/// <param name="IsInDoubt">True if the request was sent before, and may have been carried out.</param>
public readonly record struct Deed(ulong Name, ulong Heard, bool IsInDoubt)
{
    /// <summary>Each client starts at a random name and counts up, so names within this distance belong to the same client.</summary>
    private const ulong MaxRequestsOfClient = 1UL << 32;

    /// <summary>True if the client has received the answer to an earlier request.</summary>
    public bool Settles(ulong earlier) => Heard - earlier < MaxRequestsOfClient;
}
