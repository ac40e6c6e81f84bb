/*
 * Formats the multiplier with the invariant culture, so 1.5 reads ×1.5 in every language setting.
 */
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Shows the multiplier of a bonus.</summary>
public sealed partial class BonusCoinsComponent : UiBehaviour
{
    [Bind] public partial string Bonus { get; set; } = "";

    public void Setup(float bonusMultiplier) => Bonus = FormattableString.Invariant($"×{bonusMultiplier}");
}
