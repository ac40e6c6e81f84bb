/*
 * Derives from one bound animal what the level text and the upgrade and unlock buttons show, and
 * passes taps on as events without buying anything itself; without an animal the level text names
 * 1 and the flags are false.
 */
using Engine.Ui;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>
/// The abilities of an animal, and the button to upgrade or unlock it:
/// <c>&lt;SelectionMenuStatsView character="{Animal}" onUpgrade="Upgrade" onUnlock="Unlock"/&gt;</c>.
/// </summary>
public sealed partial class SelectionMenuStatsView : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    [Field] public ObjectEvent OnUpgrade { get; private set; } = new();
    [Field] public ObjectEvent OnUnlock { get; private set; } = new();

    [Bind] public string NextLevel => Localize("upgrade_to_level", (Character?.Level ?? 0) + 1);
    /// <summary>
    /// BarText stays empty until the top level, so this turns false for an owned animal at its
    /// maximum.
    /// </summary>
    [Bind] public bool CanUpgrade => Character is { IsOwned: true, BarText: "" };
    [Bind] public PrimaryButtonType UpgradeType => Character is { IsReadyForAnUpgrade: true } ? PrimaryButtonType.Green : PrimaryButtonType.Blue;
    [Bind] public bool CanUnlock => Character is { IsReadyToUnlock: true };
    [Bind] public bool MustBeFound => Character is { MustBeFound: true };

    [Handler] private void Upgrade() => OnUpgrade.Invoke();
    [Handler] private void Unlock() => OnUnlock.Invoke();
}
