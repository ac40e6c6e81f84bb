using Game.Account.Routes;
using Protos;

namespace Game.Account.Items;

/// <summary>What players do with the items of their characters.</summary>
[Routes("metagame.playerItemHandler")]
public interface IPlayerItems
{
    [Panics, RefusesByCode] Task<DefaultAnswer> SwapLoadoutItems(SwapLoadoutItemsArgs args);

    /// <summary>The player has seen that one of his characters has an item.</summary>
    [OffQueue, Panics] Task<DefaultAnswer> MarkNotNew(DefaultArgs itemKey);
}

/// <summary>Tells players what their characters have equipped.</summary>
[Routes("metagame.playerHandler")]
public interface ILoadouts
{
    [Panics, Refreshes, RefusesByCode] Task<GetLoadoutsAnswer> GetLoadouts(DefaultArgs args);
}
