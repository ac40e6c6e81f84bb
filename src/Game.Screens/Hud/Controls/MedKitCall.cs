using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>Shines on the med-kits of a player who has little health left.</summary>
public sealed partial class MedKitCall : SkillCall
{
    private const float LittleHealth = 0.4f;

    protected override bool IsWorthIt(PlayerController own, GameInventoryController inventory) =>
        own.GetComponent<HealthController>() is { } health && !health.IsDead() && health.CurrentHealthPercent < LittleHealth
        && inventory.GetAnySkillProfile(SkillCategory.MedKit) != null;
}
