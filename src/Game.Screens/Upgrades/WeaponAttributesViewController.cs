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

/// <summary>The page on which players spend the points of an animal's weapons. Changes are saved after a pause, and when the page closes.</summary>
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

    /// <summary>Counts the changes, so that only the last one of several saves them.</summary>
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

    /// <summary>Saves the changes after a pause, since the program may end while the page is open.</summary>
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

    /// <summary>Returns the tab of a weapon with points to spend; null if the selected one has some.</summary>
    internal RectTransform? FindTab() =>
        Points == 0 && Array.Find(ViewInstance.GetComponentsInChildren<Bindings>(), static row => row.Source is WeaponTab { Points: > 0 }) is var tab && tab.Exists() ? tab.Transform as RectTransform : null;

    /// <summary>Returns the last button that spends a point. The lion, who explains it, stands before the first ones.</summary>
    internal RectTransform? FindAdd() =>
        Array.FindLast(ViewInstance.GetComponentsInChildren<Bindings>(), static row => row.Source is WeaponAttributeCellViewModel { CanIncrease: true }) is var row && row.Exists() ? GuidePlace.Find(row.Transform, "add") : null;

    [Handler] private void Choose(WeaponTab tab) => Selected = tab.Weapon.Number;

    [Handler]
    private void Add(WeaponAttributeCellViewModel attribute)
    {
        if (Points == 0)
            Wireframe.ShowMessage(Inventory.HasMorePoints(Model.Id, Weapon.Number) ? "not_enough_points" : "all_points_used", ToastMessageType.ForbiddenAction);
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

/// <summary>The tab of a weapon.</summary>
public sealed record WeaponTab(CharacterWeapon Weapon, bool IsSelected)
{
    [Bind] public int Points => (int)Weapon.Upgrade.WeaponPointsAvailable;
}

/// <summary>An attribute of a weapon that points improve.</summary>
/// <param name="CanIncrease">Whether a point is left, and the attribute is not at its maximum.</param>
public sealed partial record WeaponAttributeCellViewModel(string Id, CharacterWeapon Weapon, bool CanIncrease)
{
    [Dependency] private static partial CharacterUpgradeSpritesMap Sprites { get; }

    [Bind] public Sprite? Icon => Sprites.Find($"attribute_{Id}");
    [Bind] public string Title => Localize(Id);
    [Bind] public string Description => Localize($"{Id}_description");

    /// <summary>The points that the attribute can take, spent or not.</summary>
    [Bind] public IReadOnlyList<PointView> Points => [.. Enumerable.Range(0, (int)(Config?.MaxUpgrades ?? 0)).Select(place => new PointView(place < Used))];

    [Bind] public string Improvement => Percent(Used) is > 0 and var percent ? $"+{percent}%" : "0%";

    /// <summary>The improvement by one more point, in percent.</summary>
    [Bind] public string Next => $"+{Percent(Used + 1) - Percent(Used)}%";

    [Bind] public bool CanDecrease => Used > 0;
    [Bind] public PrimaryButtonType AddType => CanIncrease ? PrimaryButtonType.Green : PrimaryButtonType.DisabledFadedBlue;
    [Bind] public PrimaryButtonType RemoveType => CanDecrease ? PrimaryButtonType.Blue : PrimaryButtonType.DisabledFadedBlue;

    private Protos.ConfigCharUpgradeWeaponAttribute? Config => Weapon.Upgrades.GetAttribute(Weapon.Upgrade.WeaponId, Id);
    private int Used => Weapon.Upgrade.GetAttributeValue(Id, out var points) ? points : 0;

    private int Percent(int points) => Config?.GetIntegerMultiplier(points) ?? 0;
}

/// <summary>One of the points that an attribute can take.</summary>
public sealed record PointView(bool IsSpent);
