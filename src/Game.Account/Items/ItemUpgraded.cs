using Protos;

namespace Game.Account.Items;

/// <summary>Raised when an item has reached its next level.</summary>
public sealed record ItemUpgraded(DataItem Item);
