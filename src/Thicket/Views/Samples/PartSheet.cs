/*
 * Sets up, once at the start, a text with gaps, a dropdown and a promotion button, which show
 * their content only after calls from code.
 */
using Engine.Ui;
using Game.Screens.Promotion;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Fills the elements that need code.</summary>
internal sealed partial class PartSheet : UiBehaviour
{
    [Dependency] private partial AssetDatabase Assets { get; }

    [Part] private RichTextLabel _holes = null!;
    [Part] private DropdownWithTooltipView _options = null!;
    [Part] private CrossPromoButtonView _promotion = null!;

    protected override void Start()
    {
        // Tokens are numbered from zero, in the order of the gaps they fill.
        _holes.SetStringToken(0, "3");
        _holes.SetStringToken(1, "10");
        _options.Setup(new Dictionary<string, string> { ["friends"] = "", ["clan"] = "missions", ["character"] = "team_up" }, null);
        // Follows Setup, since the options must exist before the list is toggled.
        _options.ToggleDisplayedOptions();
        _promotion.Show(Assets.Load<Sprite>("chest")!);
    }
}
