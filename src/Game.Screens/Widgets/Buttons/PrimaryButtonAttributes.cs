/*
 * Holds the look and sound of each button type and merges them with a button's own changes. A
 * button fetches the entry of its type through GetAttributes and passes its changes to Override,
 * which builds a new object and leaves both sources as they were.
 */
using Engine.Ui;
using Game.Platform.Logs;
using Game.Platform.Sound;

namespace Game.Screens.Widgets;

/// <summary>The look and sound of a standard button. In a button's own changes, empty, false and transparent values change nothing.</summary>
public sealed partial class PrimaryButtonAttributes
{
    [Field] public PanelLook? Material { get; set; }
    [Field] public PanelLook? DisabledMaterial { get; set; }
    [Field] public Color Background { get; set; }
    [Field] public Color BackgroundInner { get; set; }
    [Field] public Color BevelTop { get; set; }
    [Field] public Color BevelBottom { get; set; }
    [Field] public Color TextColor { get; set; }
    [Field] public bool ShowShadow { get; set; }
    [Field] public Color ShadowColor { get; set; }
    [Field] public bool ShowIcon { get; set; }
    [Field] public Sprite? Icon { get; set; }
    [Field] public bool ShowShine { get; set; }
    [Field] public bool HideBGShadow { get; set; }
    [Field] public bool HideStripe { get; set; }
    [Field] public SoundType ClickSound { get; set; }
    [Field] public bool Underline { get; set; }

    /// <summary>Returns these attributes with a button's own changes.</summary>
    public PrimaryButtonAttributes Override(PrimaryButtonAttributes priority)
    {
        // Shadow and icon each count only as a pair of switch and value: ShowShadow without a
        // colour, or an icon without ShowIcon, leaves the type's pair in place.
        var hasShadow = priority.ShowShadow && IsSet(priority.ShadowColor);
        var hasIcon = priority.ShowIcon && priority.Icon.Exists();
        // Switches are joined with "or", so an own change can turn them on but not off. Underline
        // is the exception: it follows the text colour, so an own colour with Underline false
        // removes the type's underline. SoundType.None means no own choice and keeps the type's
        // sound.
        return new PrimaryButtonAttributes
        {
            Material = priority.Material.Exists() ? priority.Material : Material,
            DisabledMaterial = priority.DisabledMaterial.Exists() ? priority.DisabledMaterial : DisabledMaterial,
            Background = Choose(priority.Background, Background),
            BackgroundInner = Choose(priority.BackgroundInner, BackgroundInner),
            BevelTop = Choose(priority.BevelTop, BevelTop),
            BevelBottom = Choose(priority.BevelBottom, BevelBottom),
            TextColor = Choose(priority.TextColor, TextColor),
            Underline = IsSet(priority.TextColor) ? priority.Underline : Underline,
            ShowShadow = hasShadow || ShowShadow,
            ShadowColor = hasShadow ? priority.ShadowColor : ShadowColor,
            ShowIcon = hasIcon || ShowIcon,
            Icon = hasIcon ? priority.Icon : Icon,
            ShowShine = priority.ShowShine || ShowShine,
            HideBGShadow = priority.HideBGShadow || HideBGShadow,
            HideStripe = priority.HideStripe || HideStripe,
            ClickSound = priority.ClickSound == SoundType.None ? ClickSound : priority.ClickSound,
        };
    }

    /// <summary>
    /// Compares all channels with the default value, so opaque black is set, and so is a fully
    /// transparent colour with some red in it.
    /// </summary>
    internal static bool IsSet(Color color) => color != default;

    private static Color Choose(Color priority, Color own) => IsSet(priority) ? priority : own;
}

/// <summary>The looks of all standard buttons.</summary>
public sealed partial class PrimaryButtonAttributesObject : DataAsset
{
    /// <summary>
    /// The order matters, since the first entry serves types that have none.
    /// </summary>
    [Field] public OrderedDictionary<PrimaryButtonType, PrimaryButtonAttributes> Colors { get; set; } = [];

    /// <summary>
    /// Returns the stored entry itself, so a caller that changed it would change all buttons of
    /// that type.
    /// </summary>
    public PrimaryButtonAttributes GetAttributes(PrimaryButtonType type)
    {
        if (Colors.TryGetValue(type, out var known))
            return known;

        LogUtils.LogError($"PrimaryButtonAttributes does not contain [{type}]. Defaulting to first.");
        // An empty palette gives blank attributes, so callers need no null check.
        return Colors.Count > 0 ? Colors.GetAt(0).Value : new PrimaryButtonAttributes();
    }
}
