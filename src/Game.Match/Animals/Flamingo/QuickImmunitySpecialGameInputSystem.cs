/*
 * Runs the common special logic wherever it executes, but starts the dance on the server alone,
 * with the skill's duration in ticks; others follow through the synced IsSpecialActive.
 */
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Starts the flamingo's dance.</summary>
[Starts(SkillSubCategory.QuickImmunity)]
public sealed class QuickImmunitySpecialGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        if (IsServer && PlayerObject.GetComponent<QuickImmunityController>() is { } immunity)
            immunity.ActivateImmunity(Special, TicksOf(NetworkDataType.Duration));
    }
}
