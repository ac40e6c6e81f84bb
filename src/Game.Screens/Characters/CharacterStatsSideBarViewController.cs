/*
 * Hosts one page about an animal at a time and switches between pages as the shared
 * CharacterDetails model turns. Take must supply the model before Present, which subscribes Turn
 * to it and attaches the first page. A tapped button only writes Model.Page; Turn then replaces
 * the page held in _shown whenever the model raises Turned. Dismiss undoes the subscription, while
 * DismissImplementation ends the tutorial guide and detaches the page.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Metagame.Characters;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Tutorials;
using Game.Screens.Upgrades;

namespace Game.Screens.Characters;

/// <summary>Everything about one animal: the pages marked with <see cref="CharacterPageAttribute"/>, and the bar with their buttons.</summary>
[Screen, ShowsWallet]
public sealed partial class CharacterStatsSideBarViewController : ViewControllerImplementation<CharacterStatsSideBarView>, IAbout<CharacterDetails>
{
    [Dependency] private partial MetagameInventoryCache Inventory { get; }

    /// <summary>
    /// The attached page, or null between Leave and the next Turn.
    /// </summary>
    private ViewController? _shown;
    private FirstUpgradeGuide? _guide;

    /// <summary>
    /// Buttons follow the numeric order of the page keys. They keep a reference to this bar and
    /// read Model only when their properties are evaluated, so they can be created before Take.
    /// </summary>
    public CharacterStatsSideBarViewController() => Buttons = [.. Classes.With<CharacterPageAttribute>().OrderBy(static page => page.Key).Select(page => new CharacterPageButton(this, page))];

    [Bind] public CharacterDetails Model { get; private set; } = null!;

    [Bind] public IReadOnlyList<CharacterPageButton> Buttons { get; }

    /// <summary>Whether to show a heading with the animal's name. The first page already contains the name.</summary>
    [Bind] public bool ShowsHeader => Model.Page != CharSideBarButton.Info;

    Type IAbout.ModelType => typeof(CharacterDetails);
    void IAbout.Take(object model) => Model = (CharacterDetails)model;

    protected override void Present()
    {
        base.Present();
        // Set before Turn attaches the first page, and cleared again in Dismiss.
        Inventory.EditingCharId = Model.Id;
        Model.Turned += Turn;
        Turn();
    }

    protected override void AfterEnter()
    {
        // Ends an earlier guide first, so that entering again never leaves two running.
        base.AfterEnter();
        _guide?.Dispose();
        _guide = new FirstUpgradeGuide(this, FindUpgrade);
    }

    protected override void DismissImplementation()
    {
        _guide?.Dispose();
        _guide = null;

        // Detached here without its callback, which would close the side bar a second time.
        Leave();
        base.DismissImplementation();
    }

    protected override void Dismiss()
    {
        Model.Turned -= Turn;
        Inventory.EditingCharId = null;
        base.Dismiss();
    }

    [Handler] private void Open(CharacterPageButton button) => Model.Page = button.Page.Key;

    /// <summary>The button that opens another page.</summary>
    internal RectTransform? FindWay(CharSideBarButton page) =>
        Model.Page != page && Model.Character.IsOwned ? GuidePlace.FindOn(this, page.ToString().ToLowerInvariant()) : null;

    /// <summary>
    /// FirstUpgradeGuide polls this for its next step; null makes it wait. The steps are the
    /// upgrades page, the first upgrade, further upgrades, and finally the way back.
    /// </summary>
    private Hint? FindUpgrade()
    {
        if (Model.Page != CharSideBarButton.Upgrades)
            return new Hint("tutorial_the_upgrade_tree", "upgrades");

        // No hint until the upgrade tree is attached and resting.
        if (_shown is not UpgradeTreeViewController { IsResting: true } tree)
            return null;

        if (!Inventory.HasReachFirstMiniUpgrade(Model.Id))
            return tree.FindFirstUpgrade() is var first && first.Exists() ? new Hint("tutorial_first_upgrade", first) : null;

        return tree.FindNextUpgrade() is var next && next.Exists() ? new Hint("tutorial_more_upgrades", next, "back") : new Hint("tutorial_match_bot_2_click_battle", "back");
    }

    /// <summary>
    /// The old page must leave before _shown is overwritten, or nothing could detach it any more.
    /// </summary>
    private void Turn()
    {
        Leave();
        // First throws if no page class carries the key. The new page gets its model before it is
        // attached.
        var page = Classes.With<CharacterPageAttribute>().First(page => page.Key == Model.Page).Create();
        ((IAbout)page).Take(Model);
        // A page that closes by itself takes the side bar with it; Leave removes this callback
        // when pages are merely switched.
        page.WhenGone += Close;
        _shown = page;
        AttachViewController(page);
    }

    private void Leave()
    {
        if (_shown is not { } page)
            return;

        (_shown, page.WhenGone) = (null, null);
        DetachViewController(page, static left => left.Destroy());
    }

    [Sample]
    private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);

    [Sample] private static CharacterDetails Sample() => new("cat");
}

/// <summary>The button of one of the pages about an animal.</summary>
public sealed partial class CharacterPageButton(CharacterStatsSideBarViewController bar, CharacterPageAttribute page)
{
    /// <summary>
    /// Indexed by the numeric value of the page key, so the order must match CharSideBarButton, and
    /// a new page needs an entry: value 1 gives "arrow_up".
    /// </summary>
    private static readonly string[] Icons = ["info", "arrow_up", "pocket", "bow", "random_skin"];

    public CharacterPageAttribute Page => page;

    [Bind] public CharSideBarButton Button => page.Key;
    [Bind] public string Icon => Icons[(int)page.Key];
    [Bind] public string Key => $"character_page_{page.Key}".ToLowerInvariant();
    [Bind] public bool IsSelected => bar.Model.Page == page.Key;
    /// <summary>
    /// Pages not reserved for owners stay enabled even if the player lacks the animal.
    /// </summary>
    [Bind] public bool IsEnabled => !page.IsForOwners || bar.Model.Character.IsOwned;

    /// <summary>The number of things to do on the page. The open page shows them itself, except for free places for items.</summary>
    [Bind]
    public int News => page.Key switch
    {
        CharSideBarButton.Items => bar.Model.Character.PlacesToFill,
        CharSideBarButton.Upgrades when !IsSelected => bar.Model.Character.UpgradesAvailable,
        CharSideBarButton.Weapons when !IsSelected => bar.Model.Character.WeaponPoints,
        _ => 0,
    };
}

public sealed partial class CharacterStatsSideBarView : FramedView;
