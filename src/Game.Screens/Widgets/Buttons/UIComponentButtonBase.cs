using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>One look of a button that changes with what it stands for.</summary>
public sealed partial class ComponentButtonColor : DataAsset
{
    [Field] public PanelLook? Material { get; set; }

    /// <summary>The light that runs over the button, if any.</summary>
    [Field] public UIPatternColors? ShineColors { get; set; }

    /// <summary>The stripes on the button, if any.</summary>
    [Field] public UIPatternColors? StripeColors { get; set; }
}

/// <summary>A button without a text of its own, which others colour: <c>&lt;UIComponentButtonBase colors="@RewardButtonColors"&gt;</c>.</summary>
public sealed partial class UIComponentButtonBase : Button
{
    [Bind] public partial ComponentButtonColor? Colors { get; set; }

    /// <summary>Lets the light run, or not, whatever the colours say.</summary>
    [Bind] public partial bool? ShineEnabled { get; set; }

    [Bind] public PanelLook? Look => Colors.Exists() ? Colors.Material : null;
    [Bind] public UIPatternColors? ShineColors => Colors.Exists() ? Colors.ShineColors : null;
    [Bind] public UIPatternColors? StripeColors => Colors.Exists() ? Colors.StripeColors : null;
    [Bind] public bool HasShine => ShineEnabled ?? ShineColors.Exists();
    [Bind] public bool HasStripes => StripeColors.Exists();

    public void SetColors(ComponentButtonColor colors) => Colors = colors;
}
