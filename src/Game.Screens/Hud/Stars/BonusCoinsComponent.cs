using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Tells by how much a bonus multiplies what was won.</summary>
public sealed partial class BonusCoinsComponent : UiBehaviour
{
    [Bind] public partial string Bonus { get; set; } = "";

    public void Setup(float bonusMultiplier) => Bonus = FormattableString.Invariant($"×{bonusMultiplier}");
}
