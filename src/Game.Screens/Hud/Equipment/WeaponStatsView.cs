/*
 * Fills the bindings of two views that compare weapons: a header with name, rarity and overall
 * difference, and a row for a single value. The row's Setup turns the values so that more is
 * better, then draws the present weapon as one bar and the span between both weapons as a second
 * one. The header borrows the row's Lighten for its text colour. Visibility is set separately from
 * the content in both views.
 */
using System.Globalization;
using Engine.Ui;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>The name and rarity of a weapon, and its overall difference from another one.</summary>
public sealed partial class WeaponStatsHeaderView : UiBehaviour
{
    [Field] private Color _positiveColor = Color.White;
    [Field] private Color _negativeColor = Color.White;
    [Field] private Color _neutralColor = Color.White;

    [Field] public bool ShowHud { get; set; } = true;

    [Bind] public partial string WeaponName { get; set; } = "";
    [Bind] public partial string Rarity { get; set; } = "";
    [Bind] public partial Color RarityColor { get; set; } = Color.White;
    [Bind] public partial int OverallDelta { get; set; }

    [Bind] public Color RarityTextColor => WeaponStatsView.Lighten(RarityColor);
    /// <summary>
    /// Writes the sign itself and then the absolute value: 5 gives "+5", -3 gives "-3", and 0 gives
    /// "+0".
    /// </summary>
    [Bind] public string Overall => string.Create(CultureInfo.InvariantCulture, $"{(OverallDelta < 0 ? '-' : '+')}{Math.Abs(OverallDelta)}");
    [Bind] public Color OverallColor => OverallDelta > 0 ? _positiveColor : OverallDelta < 0 ? _negativeColor : _neutralColor;

    public void Setup(Color rarityColor, string rarity, string weaponName, short overallDelta) =>
        (RarityColor, Rarity, WeaponName, OverallDelta) = (rarityColor with { A = 1 }, rarity, weaponName, overallDelta);

    /// <summary>
    /// ShowHud has the last word: while it is false, a call with true still hides the header.
    /// </summary>
    public void SetVisible(bool visible) => SceneObject.SetActive(visible && ShowHud);
}

/// <summary>Compares one value of two weapons: a bar for the present weapon, and the difference of the other one.</summary>
public sealed partial class WeaponStatsView : UiBehaviour
{
    private const float SmallestDelta = 0.0001f;
    private const float QuietOpacity = 0.6f;

    [Field] private Color _positiveDeltaColor = Color.White;
    [Field] private Color _negativeDeltaColor = Color.White;
    [Part] private RectTransform _currentBar = null!;
    [Part] private Panel _deltaBar = null!;
    [Field] private PanelLook _gainLook = null!;

    /// <summary>A hollow bar, because many players cannot tell red from green.</summary>
    [Field] private PanelLook _lossLook = null!;

    [Bind] public partial Sprite? Icon { get; set; }
    [Bind] public partial string StatName { get; set; } = "";
    [Bind] public partial Color NameColor { get; set; } = Color.White;

    /// <param name="lessIsBetter">Whether lower values get a longer bar, as for cooldowns.</param>
    /// <param name="targetOnly">Whether there is no weapon to compare with.</param>
    public void Setup(NetworkDataType type, Sprite? statsSprite, float maxValue, float current, float target, bool lessIsBetter, bool targetOnly)
    {
        Icon = statsSprite;
        // A type without a key in KeyOf keeps the name that was set before.
        StatName = KeyOf(type) is { } key ? Localize(key) : StatName;
        // Mirrors both values at the maximum. With a maximum of 10, cooldowns of 4 and 2 become 6
        // and 8, so the shorter one counts as a gain. A present value of 0 stays 0, as it would
        // otherwise fill the whole bar.
        if (lessIsBetter)
            (target, current) = (maxValue - target, current > 0 ? maxValue - current : 0);

        Span(_currentBar, 0, current / maxValue);
        // Differences below SmallestDelta count as equal, so rounding noise shows no sliver of a
        // bar.
        var hasDelta = targetOnly || MathF.Abs(target - current) >= SmallestDelta;
        _deltaBar.Enabled = hasDelta;
        (_deltaBar.Look, _deltaBar.Color) = targetOnly || target > current ? (_gainLook, _positiveDeltaColor) : (_lossLook, _negativeDeltaColor);
        // Reads the colour just given to the delta bar, so it must follow that assignment. Without
        // a difference or a comparison the name is a dimmed white.
        NameColor = hasDelta && !targetOnly ? Lighten(_deltaBar.Color) : Color.White with { A = QuietOpacity };
        // Covers the part between the two values. With a maximum of 10, values of 4 and 6 span 0.4
        // to 0.6 in either direction, and only look and colour tell gain from loss. Without a
        // comparison the bar starts at 0.
        Span(_deltaBar.RectTransform, targetOnly ? 0 : MathF.Min(current, target) / maxValue, (targetOnly ? target : MathF.Max(current, target)) / maxValue);
    }

    public void SetVisible(bool visible) => SceneObject.SetActive(visible);

    /// <summary>A lighter variant of a colour, for text.</summary>
    internal static Color Lighten(Color color) => new(1 - (1 - color.R) * 0.4f, 1 - (1 - color.G) * 0.4f, 1 - (1 - color.B) * 0.4f, 0.9f);

    private static string? KeyOf(NetworkDataType type) => type switch
    {
        NetworkDataType.Damage => "weapon_damage",
        NetworkDataType.Angle => "weapon_angle",
        NetworkDataType.Speed => "weapon_bullet_speed",
        NetworkDataType.Duration => "weapon_bomb_speed",
        NetworkDataType.Range => "weapon_range",
        NetworkDataType.Radius => "weapon_radius",
        NetworkDataType.Cooldown => "weapon_fire_rate",
        _ => null,
    };

    /// <summary>
    /// Uses anchors as fractions of the parent's width, so the bars need no update when the layout
    /// is resized.
    /// </summary>
    private static void Span(RectTransform bar, float from, float to) =>
        (bar.AnchorMin, bar.AnchorMax) = (new(from, 0), new(to, 1));
}
