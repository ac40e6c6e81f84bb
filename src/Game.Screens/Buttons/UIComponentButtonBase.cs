using Engine.Ui;

namespace Game.Screens.Buttons;

/// <summary>One look of a button that changes with what it stands for.</summary>
public sealed partial class ComponentButtonColor : DataAsset
{
    [Field] public PanelLook? Material { get; set; }

    /// <summary>The light that runs over the button; clear for none.</summary>
    [Field] public Color ShineColor { get; set; }

    /// <summary>The stripes on the button; clear for none.</summary>
    [Field] public Color StripeColor { get; set; }
}

/// <summary>A button without a text of its own, which others colour: <c>&lt;UIComponentButtonBase colors="@RewardButtonColors"&gt;</c>.</summary>
public sealed partial class UIComponentButtonBase : Button
{
    [Bind] public partial ComponentButtonColor? Colors { get; set; }

    /// <summary>Lets the light run, or not, whatever the colours say.</summary>
    [Bind] public partial bool? ShineEnabled { get; set; }

    [Bind] public PanelLook? Look => Colors.Exists() ? Colors.Material : null;
    [Bind] public Color ShineColor => Colors.Exists() ? Colors.ShineColor : Color.Clear;
    [Bind] public Color StripeColor => Colors.Exists() ? Colors.StripeColor : Color.Clear;
    [Bind] public bool HasShine => ShineEnabled ?? ShineColor.A > 0;
    [Bind] public bool HasStripes => StripeColor.A > 0;

    public void SetColors(ComponentButtonColor colors) => Colors = colors;
}
