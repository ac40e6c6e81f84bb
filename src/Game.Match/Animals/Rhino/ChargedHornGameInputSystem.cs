/*
 * On the server, hands the aimed direction and the input's tick to the rhino's
 * ChargedHornController before the base class runs its own logic.
 */
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Starts the rhino's special on the server.</summary>
[Starts(SkillSubCategory.ChargedHorn)]
public sealed class ChargedHornGameInputSystem : SpecialGameInputSystem
{
    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<ChargedHornController>() is { } horn)
            horn.StartChargedHornAttack(UnitDirection, Special.InputTick);

        base.ExecuteLogic();
    }
}
