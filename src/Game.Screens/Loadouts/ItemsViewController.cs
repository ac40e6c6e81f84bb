using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Items;
using Game.Screens.Characters;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.Loadouts;

/// <summary>The page on which players equip an animal with items. If all places are taken, the player chooses the item to replace.</summary>
[Screen, CharacterPage(CharSideBarButton.Items, IsForOwners = true), Measured("ItemsController")]
public sealed partial class ItemsViewController : CharacterPageController<LoadoutView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameItemClient Client { get; }
    [Dependency] private partial CharacterReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial IMenuHints Hints { get; }

    private readonly Derived<IReadOnlyList<object>> _rows;

    /// <summary>The item that is to be equipped.</summary>
    private ShownItem? _coming;

    public ItemsViewController() => _rows = new(FindRows);

    /// <summary>Headings, each followed by its items.</summary>
    [Bind] public IReadOnlyList<object> Rows => _rows.Value;

    private int OpenPlaces => Caches.InventoryCache.GetMetagameCharacter(Model.Id)?.LoadoutSize ?? 0;
    private IReadOnlyList<string> Worn => Caches.LoadoutCache.GetLoadoutByChar(Model.Id).ItemKeys;

    protected override void Present()
    {
        base.Present();
        Hints.TriggerTutorial(ConditionalTutorialType.FirstItem);
    }

    protected override void Dismiss()
    {
        CancelSwap();
        base.Dismiss();
    }

    /// <summary>Lifts an item out of the list, and shows the possible actions.</summary>
    [Handler]
    private void Choose(ShownItem item)
    {
        var canEquip = Caches.LoadoutCache.CanEquip(Model.Id, item.Key) && OpenPlaces > 0;
        ViewInstance.Lift(item, canEquip && item.State == ItemCellState.Default, reason: item.State switch
        {
            ItemCellState.Default => "",
            ItemCellState.Forbidden => ItemCell.NoUseInMode,
            ItemCellState.NotUsable => Localize("items_for_others"),
            ItemCellState.NotFound => Localize("not_found"),
            ItemCellState.EarlyAccess => Localize("scheduled_early_access_item"),
            _ => Localize("not_available"),
        });
    }

    [Handler]
    private void ChoosePlace(LoadoutPlace place)
    {
        if (place.Index >= OpenPlaces)
            Wireframe.ShowMessage("item_slot_locked", ToastMessageType.ForbiddenAction);
        else if (place.Key.Length == 0)
            Wireframe.ShowMessage("empty_slot_choose_item_toast", ToastMessageType.Warning);
        else if (_coming is { } item)
            Swap(item, place).Forget();
        else
            Inform(place.Key).Forget();
    }

    [Handler] private void InformAboutLifted() => Inform(ViewInstance.Lifted!.Key).Forget();

    [Handler] private void EquipLifted() => Equip(ViewInstance.Lifted!);

    [Handler]
    private void CancelSwap()
    {
        if (_coming == null)
            return;

        _coming = null;
        ViewInstance.CancelSwap();
    }

    private async Task Inform(string key)
    {
        var item = Rows.OfType<ShownItem>().FirstOrDefault(shown => shown.Key == key);
        ViewInstance.PutBack();
        See(key);
        if (await Present<LoadoutItemPopupViewController>(new ItemDetails(key, Model.Id, OpenPlaces)) is { WantsToEquip: true } && item != null)
            Equip(item);
    }

    private void Equip(ShownItem item)
    {
        ViewInstance.PutBack();
        See(item.Key);
        if (FindState(item.Key) != ItemCellState.Default)
        {
            // The leader of the team has chosen another game mode since the item was lifted.
            Wireframe.ShowMessage("cant_equip", ToastMessageType.ForbiddenAction);
            return;
        }

        if (Worn.Count < OpenPlaces)
        {
            ViewInstance.Fly(item, Worn.Count);
            Change("", item.Key).Forget();
            return;
        }

        _coming = item;
        ViewInstance.StartSwap(item, OpenPlaces);
    }

    private async Task Swap(ShownItem item, LoadoutPlace place)
    {
        _coming = null;
        ViewInstance.EndSwap(place.Index);
        await Change(place.Key, item.Key);
    }

    private async Task Change(string from, string to)
    {
        string[] before = [.. Worn];
        try
        {
            await Client.SwapLoadoutItem(Caches.LoadoutCache.GetLoadoutByChar(Model.Id).LoadoutId, from, to, Model.Id);
            Reports.ChangeLoadout(Model.Id, before, Worn);
        }
        catch (RequestException refusal)
        {
            // The next connection loads the items that the animal really carries.
            Log.Warning($"{Model.Id} does not take {to} along: {refusal.Message}");
        }
    }

    /// <summary>The first item that can be equipped in a free place; none while an item is lifted.</summary>
    internal RectTransform? FindWearable() =>
        !ViewInstance.IsLifting && Worn.Count < OpenPlaces
        && Rows.OfType<ShownItem>().FirstOrDefault(static item => item.Group == ItemGroup.Collected) is { } item && ViewInstance.FindCell(item) is var cell && cell.Exists()
            ? cell.RectTransform
            : null;

    private void See(string key)
    {
        if (Caches.ItemCache.GetItem(key, Model.Id) is { IsNew: true })
            Client.MarkNotNew(key);
    }

    private IReadOnlyList<object> FindRows()
    {
        var (cache, config) = (Caches.ItemCache, Caches.Account.Config.ItemConfig);
        var worn = Worn.ToHashSet();
        var all = cache.EnabledKeys.Select(key => new ShownItem(key, cache.GetItem(key, Model.Id), FindState(key), config.GetLeague(key) ?? 0)).ToArray();
        var found = all.Count(static item => item.Item != null);
        var groups = all.Where(item => !worn.Contains(item.Key)).OrderByDescending(item => config.GetRarity(item.Key)).ToLookup(static item => item.Group);
        return
        [
            .. ItemHeading.Above(Localize("found_quantity", found, all.Length), groups[ItemGroup.Collected]),
            .. ItemHeading.Above(Localize("items_other_mode"), groups[ItemGroup.Forbidden]),
            .. ItemHeading.Above(Localize("items_for_others"), groups[ItemGroup.CantEquip]),
            .. ItemHeading.Above(Localize("items_not_found"), groups[ItemGroup.NotFound].OrderBy(static item => item.State == ItemCellState.EarlyAccess ? 0 : item.State == ItemCellState.NotFound ? 1 : 2)),
        ];
    }

    private ItemCellState FindState(string key)
    {
        var config = Caches.Account.Config.ItemConfig;
        if (Caches.ItemCache.HasItem(key, Model.Id))
            return !config.IsAllowedToUse(key, Model.Id) ? ItemCellState.NotUsable : !Caches.ItemCache.IsItemAllowedInCurrentGameMode(key) ? ItemCellState.Forbidden : ItemCellState.Default;

        return Caches.ItemCache.IsItemEarlyAccess(key) ? ItemCellState.EarlyAccess
            : config.GetLeague(key) is { } league && league <= Caches.PlayerCache.League ? ItemCellState.NotFound
            : ItemCellState.UnlocksAtLeague;
    }

    [Sample] private static void Sample(PlayerAccount account) => LoadoutSamples.Furnish(account);
    [Sample] private static CharacterDetails Sample() => new("cat", CharSideBarButton.Items);
}

/// <summary>The group to which an item belongs in the list.</summary>
public enum ItemGroup
{
    Collected,

    /// <summary>Has no effect in the selected game mode.</summary>
    Forbidden,

    /// <summary>The animal has the item and cannot carry it.</summary>
    CantEquip,

    NotFound,
}

/// <summary>The heading above a group of items.</summary>
public sealed record ItemHeading(string Title)
{
    /// <summary>The items with a heading above them; empty if there are no items.</summary>
    public static IEnumerable<object> Above(string title, IEnumerable<object> items) => items.Any() ? [new ItemHeading(title), .. items] : [];
}

/// <summary>An item that an animal has or can get.</summary>
/// <param name="Item">None if the animal lacks it.</param>
/// <param name="League">The league whose chests contain it.</param>
public sealed partial record ShownItem(string Key, MetagameItem? Item, ItemCellState State, int League)
{
    [Bind] public bool IsNew => Item is { IsNew: true };

    public ItemGroup Group => Item == null ? ItemGroup.NotFound : State switch
    {
        ItemCellState.Forbidden => ItemGroup.Forbidden,
        ItemCellState.NotUsable => ItemGroup.CantEquip,
        _ => ItemGroup.Collected,
    };
}
