using Engine.Ui;
using Game.Account;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>A row of the list of animals. Tiles lean to another side than their neighbours.</summary>
public sealed record SelectionRow(IReadOnlyList<SelectionTile> Tiles);

/// <summary>The heading above the animals that the player lacks.</summary>
public sealed record SelectionTitle([property: Bind, TextKey] string Key);

/// <summary>An animal in the list.</summary>
public sealed partial record SelectionTile([property: Bind] ShownCharacter Character, [property: Bind] bool LeansLeft);

public sealed partial class SelectionMenu2DView : TabView
{
    [Part] public DropdownWithTooltipView Sorting { get; private set; } = null!;

    [Part] public SelectedCell Details { get; private set; } = null!;

    [Part] public List Animals { get; private set; } = null!;
}

/// <summary>All animals of the game as a list, which is easier to survey than the ring. For new players, and for those in an A/B test.</summary>
[Screen, Measured(Segment = "SelectionMenu2DView")]
public sealed partial class SelectionMenu2DViewController : ViewControllerImplementation<SelectionMenu2DView>
{
    private const int TilesInRow = 4;
    private const float SecondsToSelect = 0.1f;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly AnimalChoice _choice = new();

    [Bind] public partial CharacterSortAttribute Order { get; private set; }

    /// <summary>The animal that the player has tapped.</summary>
    [Bind] public partial ShownCharacter? Raised { get; private set; }

    [Bind] public PrimaryButtonType DetailsType => Raised is { IsReadyForAnUpgrade: true } ? PrimaryButtonType.Green : PrimaryButtonType.Blue;
    [Bind, TextKey] public string DetailsKey => Raised is { IsReadyForAnUpgrade: true } ? "upgrade" : "animal_details";

    /// <summary>Whether the player has several animals. The order applies only to owned animals.</summary>
    [Bind] public bool CanSort => Caches.InventoryCache.GetUnlockedCharacters().Count > 1;

    [Bind] public string Title => $"{Localize("character")} ({Caches.InventoryCache.GetUnlockedCharacters().Count}/{Caches.InventoryCache.GetCharactersQuantity()})";

    /// <summary>The player's animals, and below them the missing ones: first those in early access, then by their leagues.</summary>
    [Bind]
    public IReadOnlyList<object> Rows
    {
        get
        {
            var locked = Cut(from animal in All where !animal.IsOwned orderby animal.IsEarlyAccess descending, animal.League, animal.Reading select animal);
            return [.. Cut(Order.Apply(All.Where(static animal => animal.IsOwned))), .. locked.Count > 0 ? [new SelectionTitle("not_found_char")] : Array.Empty<object>(), .. locked];
        }
    }

    /// <summary>Opens the details of the tapped animal.</summary>
    public Action<string>? DetailsCallback { get; set; }

    /// <summary>Opens the ring of animals.</summary>
    public Action? RingCallback { get; set; }

    [Bind] public bool HasRing => Caches.InventoryCache.MayChooseSelectionMenu;

    private IReadOnlyList<ShownCharacter> All => field ??=
    [
        .. Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects
            .Where(animal => Caches.InventoryCache.IsCharEnabled(animal.Key)).Select(static animal => new ShownCharacter(animal.Key)),
    ];

    protected override void Present()
    {
        base.Present();
        if (ViewInstance.Sorting.Options.Count == 0)
        {
            ViewInstance.Sorting.Setup(Enum.GetValues<CharacterSortAttribute>().Select(static order => KeyValuePair.Create(order.GetKey(), "")), Sort);
            ViewInstance.Sorting.Chosen = ((CharacterSortAttribute)PlayerPreferences.OrderOfAnimals).GetKey();
        }

        Sort();
    }

    protected override void OnBackPressed() => Menus.Back();

    /// <summary>The button that opens the details of the selected animal, once its tile is raised.</summary>
    internal RectTransform? FindDetails() => Raised is { IsSelected: true } ? GuidePlace.FindOn(this, "closer") : null;

    /// <summary>The tile of the selected animal, as long as it is not raised. Scrolls the list there.</summary>
    internal RectTransform? FindTile()
    {
        if (ViewInstance.Details.SceneObject.ActiveSelf)
        {
            if (Raised is { IsSelected: false })
                Lower();

            return null;
        }

        if (ViewInstance.Animals.Scroller.IsJumping)
            return null;

        var tile = Array.Find(ViewInstance.SceneObject.GetComponentsInChildren<SelectionMenu2DTileView>(), static tile => tile.Tile is { Character.IsSelected: true });
        if (tile.Exists())
            return tile.RectTransform;

        if (ViewInstance.Animals.Items.OfType<SelectionRow>().FirstOrDefault(static row => row.Tiles.Any(static tile => tile.Character.IsSelected)) is { } row)
            ViewInstance.Animals.JumpTo(row);

        return null;
    }

    private static List<SelectionRow> Cut(IEnumerable<ShownCharacter> animals) =>
        [.. animals.Chunk(TilesInRow).Select(static (row, line) => new SelectionRow([.. row.Select((animal, column) => new SelectionTile(animal, (line + column) % 2 == 0))]))];

    private void Sort()
    {
        Order = Enum.GetValues<CharacterSortAttribute>().FirstOrDefault(order => order.GetKey() == ViewInstance.Sorting.SelectedOptionKey);
        PlayerPreferences.OrderOfAnimals = (int)Order;
    }

    [Handler]
    private void Raise(SelectionTile tile)
    {
        Raised = tile.Character;
        var view = ViewInstance.SceneObject.GetComponentsInChildren<SelectionMenu2DTileView>().First(view => view.Tile == tile);
        ViewInstance.Details.SetCell(view.SceneObject);
        if (tile.Character.IsNew)
            Client.MarkCharNotNew(tile.Character.Id);
    }

    [Handler] private void ShowRing() => RingCallback?.Invoke();

    [Handler] private void Lower() => ViewInstance.Details.Clear();

    [Handler]
    private void ShowDetails()
    {
        Lower();
        DetailsCallback?.Invoke(Raised!.Id);
    }

    [Handler]
    private void GoToStore()
    {
        Lower();
        Screens.Open<ShopViewController>().Forget();
    }

    [Handler] private void Select() => Take(Raised!.Id).Forget();

    private async Task Take(string id)
    {
        Lower();
        await GameTask.Delay(SecondsToSelect);
        await _choice.Choose(id, this);
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
}

/// <summary>An animal in the list: <c>&lt;SelectionMenu2DTileView tile="{this}" onClick="Raise"/&gt;</c>.</summary>
public sealed partial class SelectionMenu2DTileView : Button
{
    [Bind] public partial SelectionTile? Tile { get; set; }
}
