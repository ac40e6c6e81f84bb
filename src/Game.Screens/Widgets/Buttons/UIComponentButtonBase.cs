using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A look for buttons that change with the state of what they show.</summary>
public sealed partial class ComponentButtonColor : DataAsset
{
    [Field] public PanelLook? Material { get; set; }

    /// <summary>The colours of the moving shine; null for none.</summary>
    [Field] public UIPatternColors? ShineColors { get; set; }

    /// <summary>The colours of the stripes; null for none.</summary>
    [Field] public UIPatternColors? StripeColors { get; set; }
}

/// <summary>A button without text, whose look is set from outside: <c>&lt;UIComponentButtonBase colors="@RewardButtonColors"&gt;</c>.</summary>
public sealed partial class UIComponentButtonBase : Button
{
    [Bind] public partial ComponentButtonColor? Colors { get; set; }

    /// <summary>Turns the shine on or off; null leaves that to the colours.</summary>
    [Bind] public partial bool? ShineEnabled { get; set; }

    [Bind] public PanelLook? Look => Colors.Exists() ? Colors.Material : null;
    [Bind] public UIPatternColors? ShineColors => Colors.Exists() ? Colors.ShineColors : null;
    [Bind] public UIPatternColors? StripeColors => Colors.Exists() ? Colors.StripeColors : null;
    [Bind] public bool HasShine => ShineEnabled ?? ShineColors.Exists();
    [Bind] public bool HasStripes => StripeColors.Exists();

    public void SetColors(ComponentButtonColor colors) => Colors = colors;
}
