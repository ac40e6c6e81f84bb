using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Metagame.Characters;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;

namespace Game.Screens.Upgrades;

/// <summary>The page on which players spend the points of an animal's weapons. The server hears of it when he pauses, and when the page closes.</summary>
[Screen, CharacterPage(CharSideBarButton.Weapons, IsForOwners = true)]
public sealed partial class WeaponAttributesViewController : CharacterPageController<WeaponAttributesView>
{
    private const float SecondsToThink = 1.5f;

    [Dependency] private partial CharacterNumbers Numbers { get; }
    [Dependency] private partial MetagameInventoryCache Inventory { get; }
    [Dependency] private partial MetagameInventoryClient Client { get; }
    [Dependency] private partial CharacterReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial IMenuHints Hints { get; }

    /// <summary>How often the player has moved a point.</summary>
    private int _changes;

    [Bind] public partial WeaponNumber Selected { get; private set; }

    [Bind] public IReadOnlyList<WeaponTab> Tabs => [.. Weapons.Select(weapon => new WeaponTab(weapon, weapon.Number == Selected))];
    [Bind] public CharacterWeapon Weapon => Weapons[(int)Selected];
    [Bind] public int Points => (int)Weapon.Upgrade.WeaponPointsAvailable;

    [Bind]
    public IReadOnlyList<WeaponAttributeCellViewModel> Attributes =>
        [.. Weapon.Upgrade.Skills.Keys.Select(attribute => new WeaponAttributeCellViewModel(attribute, Weapon, Inventory.CanIncreaseWeaponAttribute(Model.Id, Weapon.Upgrade.WeaponId, attribute)))];

    private IReadOnlyList<CharacterWeapon> Weapons => Numbers.GetWeapons(Model.Character.Character!);

    protected override void Present()
    {
        base.Present();
        Selected = Model.Weapon;
        Hints.TriggerTutorial(ConditionalTutorialType.FirstWeaponAttribute);
    }

    protected override void Dismiss()
    {
        Save();
        if (_changes > 0)
            Reports.UpgradeWeapon(Model.Id);

        base.Dismiss();
    }

    /// <summary>The program can end while the page is open, so the server does not have to wait until it closes.</summary>
    private async Task SaveSoon()
    {
        var last = ++_changes;
        await GameTask.Delay(SecondsToThink, Clock.Unscaled);
        if (last == _changes && ViewInstance.Exists())
            Save();
    }

    private void Save()
    {
        if (Inventory.CharacterUpgradeChanges.Count > 0)
            Client.UpdateWeaponPoints();
    }

    /// <summary>Leads to a weapon that has points; none while such a one shows.</summary>
    internal RectTransform? FindTab() =>
        Points == 0 && Array.Find(ViewInstance.GetComponentsInChildren<Bindings>(), static row => row.Source is WeaponTab { Points: > 0 }) is var tab && tab.Exists() ? tab.Transform as RectTransform : null;

    /// <summary>Spends a point on the last thing that it can make better; whoever explains it stands before the first.</summary>
    internal RectTransform? FindAdd() =>
        Array.FindLast(ViewInstance.GetComponentsInChildren<Bindings>(), static row => row.Source is WeaponAttributeCellViewModel { CanIncrease: true }) is var row && row.Exists() ? GuidePlace.Find(row.Transform, "add") : null;

    [Handler] private void Choose(WeaponTab tab) => Selected = tab.Weapon.Number;

    [Handler]
    private void Add(WeaponAttributeCellViewModel attribute)
    {
        if (Points == 0)
            Wireframe.ShowMessage("not_enough_points", ToastMessageType.ForbiddenAction);
        else if (Inventory.IncreaseWeaponAttribute(Model.Id, Weapon.Upgrade.WeaponId, attribute.Id))
            SaveSoon().Forget();
    }

    [Handler]
    private void Remove(WeaponAttributeCellViewModel attribute)
    {
        if (Inventory.DecreaseWeaponAttribute(Model.Id, Weapon.Upgrade.WeaponId, attribute.Id))
            SaveSoon().Forget();
    }

    [Handler] private void Explain() => ViewInstance.Explain(Weapon);

    [Sample] private static void Sample(PlayerAccount account) => UpgradeSamples.Furnish(account);
    [Sample] private static CharacterDetails Sample() => new("cat", CharSideBarButton.Weapons);
}

public sealed partial class WeaponAttributesView : CharacterPageView
{
    [Part] private RectTransform _info = null!;

    public void Explain(CharacterWeapon weapon) => TooltipView.Explain<CharWeaponTooltipView>(_info, tooltip => tooltip.Setup(weapon), AnchorType.Right, autoClose: false);
}

/// <summary>One of an animal's weapons to choose from.</summary>
public sealed record WeaponTab(CharacterWeapon Weapon, bool IsSelected)
{
    [Bind] public int Points => (int)Weapon.Upgrade.WeaponPointsAvailable;
}

/// <summary>Something that points make better about a weapon.</summary>
/// <param name="CanIncrease">There is a point for it, and room.</param>
public sealed partial record WeaponAttributeCellViewModel(string Id, CharacterWeapon Weapon, bool CanIncrease)
{
    [Dependency] private static partial CharacterUpgradeSpritesMap Sprites { get; }

    [Bind] public Sprite? Icon => Sprites.Find($"attribute_{Id}");
    [Bind] public string Title => Localize(Id);
    [Bind] public string Description => Localize($"{Id}_description");

    /// <summary>One for each point that it takes: whether it is spent.</summary>
    [Bind] public IReadOnlyList<PointView> Points => [.. Enumerable.Range(0, (int)(Config?.MaxUpgrades ?? 0)).Select(place => new PointView(place < Used))];

    [Bind] public string Improvement => Percent(Used) is > 0 and var percent ? $"+{percent}%" : "0%";

    /// <summary>What one more point adds.</summary>
    [Bind] public string Next => $"+{Percent(Used + 1) - Percent(Used)}%";

    [Bind] public bool CanDecrease => Used > 0;
    [Bind] public PrimaryButtonType AddType => CanIncrease ? PrimaryButtonType.Green : PrimaryButtonType.DisabledFadedBlue;
    [Bind] public PrimaryButtonType RemoveType => CanDecrease ? PrimaryButtonType.Blue : PrimaryButtonType.DisabledFadedBlue;

    private Protos.ConfigCharUpgradeWeaponAttribute? Config => Weapon.Upgrades.GetAttribute(Weapon.Upgrade.WeaponId, Id);
    private int Used => Weapon.Upgrade.GetAttributeValue(Id, out var points) ? points : 0;

    private int Percent(int points) => Config?.GetIntegerMultiplier(points) ?? 0;
}

/// <summary>A point that an attribute takes.</summary>
public sealed record PointView(bool IsSpent);
