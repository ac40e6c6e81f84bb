using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Items;
using Protos;

namespace Game.Screens.Players;

/// <summary>Copies the items of another player's animal to the player's own one.</summary>
public sealed partial class LoadoutCopy
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameItemClient Client { get; }
    [Dependency] private partial CharacterReports Reports { get; }

    /// <summary>Returns the key of the text that says why the player cannot copy the items; null when that is possible.</summary>
    public string? FindObstacle(DataLoadout loadout) =>
        loadout.ItemKeys.Count == 0 ? "copy_loadout_error_no_loadout"
        : !Caches.InventoryCache.HasCharacter(loadout.CharId) ? "copy_loadout_error_no_char"
        : CountPlaces(loadout.CharId) < loadout.ItemKeys.Count ? "copy_loadout_error_no_slots"
        : FindMissing(loadout).Count > 0 ? "copy_loadout_error_missing_items"
        : null;

    /// <summary>Returns the indices of the items that the player does not have.</summary>
    public IReadOnlyList<int> FindMissing(DataLoadout loadout) =>
        [.. Enumerable.Range(0, loadout.ItemKeys.Count).Where(place => !Caches.ItemCache.HasItem(loadout.ItemKeys[place], loadout.CharId))];

    /// <summary>Swaps the items one after the other. Items that both animals carry keep their places.</summary>
    /// <exception cref="RequestException">The server refuses a swap.</exception>
    public async Task Perform(DataLoadout loadout)
    {
        var (animal, wanted) = (loadout.CharId, loadout.ItemKeys);
        string[] before = [.. Worn(animal)];
        var swaps = new List<Task>();
        for (var place = 0; place < CountPlaces(animal); place++)
        {
            var to = wanted.ElementAtOrDefault(place) ?? "";
            var from = Worn(animal).FirstOrDefault(key => !wanted.Contains(key)) ?? "";
            if (from != to && !Worn(animal).Contains(to))
                swaps.Add(Client.SwapLoadoutItem(Caches.LoadoutCache.GetLoadoutByChar(animal).LoadoutId, from, to, animal));
        }

        await Task.WhenAll(swaps);
        Reports.ChangeLoadout(animal, before, Worn(animal));
    }

    private int CountPlaces(string animal) => Caches.InventoryCache.GetMetagameCharacter(animal)?.LoadoutSize ?? 0;

    private IReadOnlyList<string> Worn(string animal) => Caches.LoadoutCache.GetLoadoutByChar(animal).ItemKeys;
}
