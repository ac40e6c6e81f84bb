using Protos;

namespace Game.Account.Items;

/// <summary>An item has come to its next level.</summary>
public sealed record ItemUpgraded(DataItem Item);
