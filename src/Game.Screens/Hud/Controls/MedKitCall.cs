using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>Highlights the med-kits while the player has little health and can use one.</summary>
public sealed partial class MedKitCall : SkillCall
{
    private const float LowHealthShare = 0.4f;

    protected override bool IsWorthIt(PlayerController own, GameInventoryController inventory) =>
        own.GetComponent<HealthController>() is { } health && !health.IsDead() && health.CurrentHealthPercent < LowHealthShare
        && inventory.GetAnySkillProfile(SkillCategory.MedKit) is { Slot: var slot } && inventory.CanUseSkill(slot);
}
