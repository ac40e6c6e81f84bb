using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>Reminds whoever has little health left that he has a med-kit.</summary>
public sealed partial class MedKitCall : SkillCall
{
    private const float LittleHealth = 0.4f;

    protected override bool IsUrgent => true;

    protected override bool IsWorthIt(PlayerController own, GameInventoryController inventory) =>
        own.GetComponent<HealthController>() is { } health && !health.IsDead() && health.CurrentHealthPercent < LittleHealth
        && inventory.GetAnySkillProfile(SkillCategory.MedKit) != null;

    protected override string FindReason(PlayerController own) => Localize("gameplay_message_heal");
}
