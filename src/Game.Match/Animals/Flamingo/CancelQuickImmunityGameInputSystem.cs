/*
 * Ends a running dance early: CanCancel admits the request only from a living player whose
 * immunity is active, and ExecuteLogic then calls DeactivateImmunity, which acts only on the
 * server.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Ends the flamingo's immunity at its player's request.</summary>
[Cancels(SkillSubCategory.QuickImmunity)]
public sealed class CancelQuickImmunityGameInputSystem : CancelSpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (PlayerObject.GetComponent<QuickImmunityController>() is { } immunity)
            immunity.DeactivateImmunity();
    }

    protected override bool CanCancel() => !Health.IsDead() && PlayerObject.GetComponent<QuickImmunityController>() is { IsSpecialActive: true };
}
