using Engine.Ui;
using Game.Account;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Screens.Home;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

public sealed partial class SelectionMenuView : FramedView
{
    [Part] public CharSelector Ring { get; private set; } = null!;
}

/// <summary>The screen on which players browse the animals of the game and select one for the next match.</summary>
[Screen, Page(LeadsBack = true), ShowsWallet, Measured("SelectionMenuController")]
public sealed partial class SelectionMenuController : ViewControllerImplementation<SelectionMenuView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial AnimalInvitation Invitation { get; }
    [Dependency] private partial Menus Menus { get; }

    /// <summary>The animal whose details the player has opened. The ring shows it again when the player returns.</summary>
    private string? _kept;

    private readonly Observable<bool> _isCovered = new();
    private SelectionMenu2DViewController? _list;

    /// <summary>Whether a list is shown in place of the ring.</summary>
    [Bind] public partial bool IsFlat { get; private set; }

    /// <summary>Whether to draw the ring: not while a list replaces it, or the details of an animal cover it.</summary>
    [Bind] public bool ShowsRing => !IsFlat && !_isCovered.Value;

    [Bind] public bool MayBeFlat => Caches.InventoryCache.MayChooseSelectionMenu;

    /// <summary>The animals of the ring: first those that the player lacks, highest league first; then the player's own, by trophies.</summary>
    [Bind] public partial IReadOnlyList<ShownCharacter> Characters { get; private set; } = [];

    /// <summary>The animal in front of the ring.</summary>
    [Bind] public partial ShownCharacter? Front { get; private set; }

    /// <summary>The number of the player's animals and of all animals.</summary>
    [Bind] public string Count => $"{Caches.InventoryCache.GetUnlockedCharacters().Count}/{Caches.InventoryCache.GetCharactersQuantity()}";

    [Bind] public bool CanUpgrade => Front is { IsReadyForAnUpgrade: true };
    [Bind] public bool CanChoose => Front is { IsOwned: true };
    [Bind] public bool CanUnlock => Front is { IsReadyToUnlock: true };

    [Bind] public bool MustBeFound => Front is { MustBeFound: true };

    /// <summary>Opens the details of an animal. Closing them leads back to the previous screen.</summary>
    public void ShowDetails(string id, CharSideBarButton page) => Look(id, page, isPassing: true).Forget();

    /// <summary>The tile of the selected animal in the list. The ring has none: there the animal is in front already.</summary>
    internal RectTransform? FindTile() => _list?.FindTile();

    /// <summary>The button that opens the details of the selected animal. The ring turns to the animal first.</summary>
    internal RectTransform? FindDetails()
    {
        if (_list != null)
            return _list.FindDetails();

        if (Front is { IsSelected: true })
            return GuidePlace.FindOn(this, CanUpgrade ? "upgrade" : "details");

        ViewInstance.Ring.SetSelectedChar(Caches.InventoryCache.SelectedCharId);
        return null;
    }

    protected override void PresentImplementation()
    {
        // Set before the view appears. Players keep the menu in which they have learnt the game.
        IsFlat = Caches.InventoryCache.IsNewSelectionMenu;
        if (!Caches.PlayerCache.TutorialStep.IsComplete)
            PlayerPreferences.SeesAnimalsAsCards = true;

        base.PresentImplementation();
    }

    protected override void Present()
    {
        base.Present();
        SoundsManager.ResetListener();
        SoundsManager.SetState("Main_Menu", "Main_Theme");
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        Session.ScreenID = ScreenID.CharSelector;
        ShowAnimals();
    }

    protected override void DismissImplementation()
    {
        // Detached, the list keeps its place for players who return from the shop.
        if (_list != null)
            DetachViewController(_list, afterExit: null);

        base.DismissImplementation();
    }

    public override void Destroy()
    {
        _list?.Destroy();
        base.Destroy();
    }

    private void ShowAnimals()
    {
        var isNewVisit = Menus.CameFrom<MainMenuController>();
        if (isNewVisit)
        {
            _list?.Destroy();
            _list = null;
        }

        if (IsFlat)
        {
            _list ??= new SelectionMenu2DViewController { DetailsCallback = id => Look(id, CharSideBarButton.Info, isPassing: false).Forget(), RingCallback = ChangeMenu };
            AttachViewController(_list);
            return;
        }

        // The player may have won an animal since the last visit.
        var order = Order().Select(static animal => animal.Key).ToArray();
        if (!order.SequenceEqual(Characters.Select(static animal => animal.Id)))
            Characters = [.. order.Select(static id => new ShownCharacter(id))];

        ViewInstance.Ring.SetSelectedChar(_kept ?? (isNewVisit ? null : Front?.Id) ?? Caches.InventoryCache.SelectedCharId);
    }

    /// <summary>Switches between the ring and the list, and remembers the choice.</summary>
    [Handler]
    private void ChangeMenu()
    {
        if (_list != null)
            DetachViewController(_list, static list => list.Destroy());

        _list = null;
        PlayerPreferences.SeesAnimalsAsCards = IsFlat = !IsFlat;
        ShowAnimals();
    }

    [Handler]
    private void LookAt(ShownCharacter front)
    {
        Front = front;
        TooltipView.CloseExplanation(ViewInstance.Transform);
        if (front.IsNew)
            Client.MarkCharNotNew(front.Id);
    }

    /// <summary>Selects the animal in front for the next match.</summary>
    [Handler]
    private void Choose()
    {
        Session.MainMenuPlayCharVO = true;
        if (Front is { IsOwned: true, IsSelected: false } chosen)
            Player.ChangePlayerChar(chosen.Id).Forget();

        Menus.GoHome();
    }

    [Handler]
    private void ShowDetails()
    {
        if (Front is { } front)
            Look(front.Id, CharSideBarButton.Info, isPassing: false).Forget();
    }

    [Handler] private void Unlock() => Invitation.Send(Front!.Id, ScreenName).Forget();

    private async Task Look(string id, CharSideBarButton page, bool isPassing)
    {
        _kept = id;
        ViewInstance.Ring.SetSelectedChar(id);
        _isCovered.Value = true;
        try
        {
            await Present<CharacterStatsSideBarViewController>(new CharacterDetails(id, page));
        }
        finally
        {
            (_kept, _isCovered.Value) = (null, false);
        }

        if (isPassing && Menus.IsOn<SelectionMenuController>())
            Menus.Back();
    }

    private IEnumerable<CharacterObject> Order() =>
        from animal in Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects
        where Caches.InventoryCache.IsCharEnabled(animal.Key)
        let own = Caches.InventoryCache.GetMetagameCharacter(animal.Key)
        orderby own is { IsUnlocked: true }, own?.Trophies ?? 0 descending, Caches.Account.Config.CharacterConfig.GetCharLeague(animal.Key) descending
        select animal;

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
}
