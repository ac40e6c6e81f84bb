using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Items;
using Protos;

namespace Game.Screens.Players;

/// <summary>Gives the player's own animal the items that somebody else's carries.</summary>
public sealed partial class LoadoutCopy
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameItemClient Client { get; }
    [Dependency] private partial CharacterReports Reports { get; }

    /// <summary>Says why the player cannot have the same; none when he can.</summary>
    public string? FindObstacle(DataLoadout loadout) =>
        loadout.ItemKeys.Count == 0 ? "copy_loadout_error_no_loadout"
        : !Caches.InventoryCache.HasCharacter(loadout.CharId) ? "copy_loadout_error_no_char"
        : CountPlaces(loadout.CharId) < loadout.ItemKeys.Count ? "copy_loadout_error_no_slots"
        : FindMissing(loadout).Count > 0 ? "copy_loadout_error_missing_items"
        : null;

    /// <summary>The places of the items that the player's animal lacks.</summary>
    public IReadOnlyList<int> FindMissing(DataLoadout loadout) =>
        [.. Enumerable.Range(0, loadout.ItemKeys.Count).Where(place => !Caches.ItemCache.HasItem(loadout.ItemKeys[place], loadout.CharId))];

    /// <summary>Swaps one item after the other; those that both have stay where they are.</summary>
    /// <exception cref="RequestException">The server does not allow it.</exception>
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
