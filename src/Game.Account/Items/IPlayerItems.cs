using Game.Account.Routes;
using Protos;

namespace Game.Account.Items;

/// <summary>Equips characters with items.</summary>
[Routes("metagame.playerItemHandler")]
public interface IPlayerItems
{
    [Panics, RefusesByCode] Task<DefaultAnswer> SwapLoadoutItems(SwapLoadoutItemsArgs args);

    /// <summary>Removes the mark of a new item.</summary>
    [OffQueue, Panics] Task<DefaultAnswer> MarkNotNew(DefaultArgs itemKey);
}

/// <summary>Returns the items that the player's characters have equipped.</summary>
[Routes("metagame.playerHandler")]
public interface ILoadouts
{
    [Panics, Refreshes, RefusesByCode] Task<GetLoadoutsAnswer> GetLoadouts(DefaultArgs args);
}
