/*
 * Draws a button from the attributes of its type merged with the button's own changes. Changes of
 * the bound properties, of the button's state and of the language all lead to Reset, which reads
 * the merged attributes once and passes them to the panel, icon, text and pattern steps. The own
 * changes live in OverrideAttributes, and writing to them does not redraw by itself.
 * SelectablePrimaryButton adds objects that are switched with its selection.
 */
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>The standard button. Its type sets the look, and its text comes from a key or is set directly.</summary>
public partial class PrimaryButton : Button
{
    /// <summary>The number of frames in which the look is applied again, since the layout may still change the size.</summary>
    private const int SettlingFrames = 10;

    [Field] private PrimaryButtonAttributesObject? _colorPalette;
    [Part] private Text _label = null!;
    [Part] private Image? _icon;
    [Part] private Image? _underline;

    [Field] private PrimaryButtonAttributes? _overrideAttributes;

    /// <summary>
    /// Counts up to SettlingFrames and is not set back, so enabling the button again does not
    /// repeat the settling.
    /// </summary>
    private int _qtOfUpdates;

    [Bind] public partial PrimaryButtonType Type { get; set; }

    [Bind, TextKey] public partial string Key { get; set; } = "";

    /// <summary>A text without a key, such as a price. It replaces the key's text.</summary>
    [Bind] public partial string Text { get; set; } = "";

    [Field] public partial TextProcessingMode TextPreprocess { get; set; }

    /// <summary>Whether the button is upside down, and its colours are swapped accordingly.</summary>
    [Field] public partial bool BackgroundInverted { get; set; }

    /// <summary>The button's own changes to the look of its type.</summary>
    public PrimaryButtonAttributes OverrideAttributes => _overrideAttributes ??= new PrimaryButtonAttributes();

    /// <summary>Replaces the type's icon. Types without an icon show none.</summary>
    [Bind] public partial Sprite? Icon { get; set; }

    public Text TextComponent => _label;
    public Image? IconImage => _icon;

    /// <summary>
    /// Merged anew on each read, so it reflects the present type and own changes. A button without
    /// a palette starts from empty attributes.
    /// </summary>
    private PrimaryButtonAttributes Attributes
    {
        get
        {
            var common = _colorPalette.Exists() ? _colorPalette.GetAttributes(Type) : new PrimaryButtonAttributes();
            return _overrideAttributes == null ? common : common.Override(_overrideAttributes);
        }
    }

    public void UpdateSprite(Sprite? sprite) => Icon = sprite;
    public void HideIcon() => OverrideAttributes.ShowIcon = false;
    public void ShowIcon() => OverrideAttributes.ShowIcon = true;
    public void EnableShine(bool enable) => OverrideAttributes.ShowShine = enable;
    public void HideBGShadow(bool value) => OverrideAttributes.HideBGShadow = value;
    public void HideStripe(bool value) => OverrideAttributes.HideStripe = value;
    /// <summary>
    /// Stored among the own changes and shown by the next Reset. A default colour counts as unset
    /// and lets the type's colour through again.
    /// </summary>
    public void SetTextColor(Color color) => OverrideAttributes.TextColor = color;
    public Color GetTextColor() => _label.Color;
    public void SetActive(bool value) => SceneObject.SetActive(value);

    /// <summary>Sets the look to enabled or disabled, without changing the behaviour.</summary>
    public void SetEnabled(bool active)
    {
        // Only the panel is touched, and the choice is not stored: the next Reset picks the look
        // by Interactable again.
        if (GetComponent<Panel>() is { } panel)
            panel.Look = LookOf(Attributes, active);
    }

    /// <summary>Applies the whole look again.</summary>
    public void Reset()
    {
        // Property changes and language events can lead here while the button or its label does
        // not exist, and then there is nothing to draw.
        if (!this.Exists() || !_label.Exists())
            return;

        var attributes = Attributes;
        if (GetComponent<Panel>() is { } panel)
            panel.Look = LookOf(attributes, Interactable);

        ShowPicture(attributes);
        ShowText(attributes);
        if (GetComponent<UISprite>() is { } patterns)
            (patterns.StripeEnabled, patterns.ShineEnabled) = (!attributes.HideStripe, attributes.ShowShine);
    }

    protected override void HandlePress()
    {
        // The sound is limited to presses that the button can react to, while the base class gets
        // each press.
        if (IsActiveAndEnabled && IsInteractable)
            SoundsManager.Play(Attributes.ClickSound, SceneObject);

        base.HandlePress();
    }

    protected override void ShowState() => Reset();

    protected override void Awake()
    {
        base.Awake();
        // The events keep a reference to the button, so each subscription here needs its removal
        // in OnDestroy; otherwise a destroyed button would still be called.
        Localization.StringsLoaded += Reset;
        Localization.LanguageChanged += Reset;
    }

    protected override void OnDestroy()
    {
        Localization.StringsLoaded -= Reset;
        Localization.LanguageChanged -= Reset;
        base.OnDestroy();
    }

    protected override void Update()
    {
        if (_qtOfUpdates >= SettlingFrames)
            return;

        _qtOfUpdates++;
        Reset();
    }

    /// <summary>
    /// Each of these properties redraws the whole button, so setting several in a row runs Reset
    /// several times. A new property that affects the look needs such a hook too.
    /// </summary>
    partial void OnTypeChanged() => Reset();
    partial void OnKeyChanged() => Reset();
    partial void OnTextChanged() => Reset();
    partial void OnTextPreprocessChanged() => Reset();
    partial void OnBackgroundInvertedChanged() => Reset();
    partial void OnIconChanged() => Reset();

    private void ShowPicture(PrimaryButtonAttributes attributes)
    {
        if (!_icon.Exists())
            return;

        // The button's own icon wins over the type's, but ShowIcon of the merged attributes still
        // decides whether either is visible.
        var picture = Icon.Exists() ? Icon : attributes.Icon;
        _icon.Sprite = picture;
        _icon.SceneObject.SetActive(picture.Exists() && attributes.ShowIcon);
    }

    private void ShowText(PrimaryButtonAttributes attributes)
    {
        var color = PrimaryButtonAttributes.IsSet(attributes.TextColor) ? attributes.TextColor : Color.White;
        _label.Color = color;
        // A direct text wins over the key, and the label is switched off when the result is empty.
        _label.Value = Text.Length > 0 ? Text : Localize(Key, TextPreprocess);
        _label.SceneObject.SetActive(_label.Value.Length > 0);
        if (_label.GetComponent<Shadow>() is { } shadow)
            (shadow.Enabled, shadow.EffectColor) = (attributes.ShowShadow, attributes.ShadowColor);

        if (!_underline.Exists())
            return;

        _underline.Color = color;
        _underline.SceneObject.SetActive(attributes.Underline);
    }

    /// <summary>The panel's look for the type, with the colours of the attributes.</summary>
    private PanelLook? LookOf(PrimaryButtonAttributes attributes, bool isEnabled)
    {
        // Without a disabled look, a disabled button keeps the normal one.
        var look = !isEnabled && attributes.DisabledMaterial.Exists() ? attributes.DisabledMaterial : attributes.Material;
        var hasColors = PrimaryButtonAttributes.IsSet(attributes.Background) || PrimaryButtonAttributes.IsSet(attributes.BackgroundInner)
            || PrimaryButtonAttributes.IsSet(attributes.BevelTop) || PrimaryButtonAttributes.IsSet(attributes.BevelBottom);
        // With nothing to alter, the assigned look is returned itself. Otherwise a new one is
        // filled below, because the found look can be shared by other buttons of the type, which
        // would change with it.
        if (!look.Exists() || (!hasColors && !BackgroundInverted && !attributes.HideBGShadow))
            return look;

        var (face, foot) = (Choose(attributes.Background, look.Face), Choose(attributes.BackgroundInner, look.Foot));
        var (top, bottom) = (Choose(attributes.BevelTop, look.Gloss), Choose(attributes.BevelBottom, look.Lip));
        // Inverting swaps face with foot and gloss with lip, so on a button turned upside down the
        // upper colours are still seen at the top. A property added to PanelLook has to be copied
        // here, or altered buttons lose it.
        return new PanelLook
        {
            Radius = look.Radius,
            Face = BackgroundInverted ? foot : face,
            Foot = BackgroundInverted ? face : foot,
            Gloss = BackgroundInverted ? bottom : top,
            Lip = BackgroundInverted ? top : bottom,
            LipHeight = look.LipHeight,
            Outline = look.Outline,
            OutlineWidth = look.OutlineWidth,
            Rim = look.Rim,
            RimWidth = look.RimWidth,
            Shadow = attributes.HideBGShadow ? Color.Clear : look.Shadow,
            ShadowOffset = look.ShadowOffset,
            ShadowSoftness = look.ShadowSoftness,
        };
    }

    private static Color Choose(Color first, Color second) => PrimaryButtonAttributes.IsSet(first) ? first : second;
}

/// <summary>A standard button that stays pressed while it is selected.</summary>
public sealed partial class SelectablePrimaryButton : PrimaryButton
{
    [Field] private SceneObject? _selectedBackground;
    [Field] private List<SceneObject?> _innerShadows = [];

    [Bind] public partial bool IsSelected { get; set; }

    public void SetSelected(bool selected) => IsSelected = selected;

    protected override void OnEnable()
    {
        base.OnEnable();
        // The hook runs on changes only, so the objects are matched to the present selection here,
        // also when it was never set.
        OnIsSelectedChanged();
    }

    partial void OnIsSelectedChanged()
    {
        if (_selectedBackground.Exists())
            _selectedBackground.SetActive(IsSelected);

        // The inner shadows belong to the unselected state, opposite to the selected background.
        // Empty list entries are skipped.
        foreach (var shadow in _innerShadows)
        {
            if (shadow.Exists())
                shadow.SetActive(!IsSelected);
        }
    }
}
