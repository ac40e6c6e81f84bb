using Game.Account.Items;
using Game.Account.Routes;
using Protos;

namespace Game.Metagame.Items;

/// <summary>Equips the player's characters, and sends the changes to the server.</summary>
public sealed partial class MetagameItemClient
{
    [Dependency] private partial IPlayerItems Items { get; }
    [Dependency] private partial MetagameItemCache Cache { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <inheritdoc cref="LoadoutRules.Swap"/>
    /// <exception cref="RequestException">The items cannot be swapped, or the server refused.</exception>
    public async Task SwapLoadoutItem(string loadoutId, string fromItemKey, string toItemKey, string charKey)
    {
        LoadoutRules.Swap(Caches.Account, loadoutId, fromItemKey, toItemKey);
        await Items.SwapLoadoutItems(new SwapLoadoutItemsArgs { LoadoutId = loadoutId, FromItemKey = fromItemKey, ToItemKey = toItemKey, CharKey = charKey });
    }

    public void MarkNotNew(string itemKey)
    {
        Cache.MarkNotNew(itemKey);
        Items.MarkNotNew(new DefaultArgs { Parameter = itemKey }).Forget();
    }
}
