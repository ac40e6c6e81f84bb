/*
 * Groups the colours with which HealthBar paints its background, fill, trails, heal preview and
 * divisions, together with a text colour and a level sprite.
 */
using Engine.Ui;

namespace Game.Match.WorldHud;

/// <summary>The colours of one kind of health bar.</summary>
public sealed partial class HealthBarColor
{
    [Field] public Color TextColor { get; set; }
    [Field] public Color DamageColor { get; set; }
    [Field] public Color HealColor { get; set; }
    [Field] public Color HealPreviewColor { get; set; }
    /// <summary>
    /// The top of the fill's gradient, with HealthDarkerColor at its foot.
    /// </summary>
    [Field] public Color HealthColor { get; set; }
    [Field] public Color HealthDarkerColor { get; set; }
    [Field] public Color HealthBGColor { get; set; }
    [Field] public Color HealthBorderColor { get; set; }
    [Field] public Sprite? LevelBG { get; set; }
}
