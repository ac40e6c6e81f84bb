using System.Numerics;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lets the rhino charge, once the server has heard of it.</summary>
[Starts(SkillSubCategory.ChargedHorn)]
public sealed class ChargedHornGameInputSystem : SpecialGameInputSystem
{
    private const float ShortestDirection = 1e-5f;

    public override void ExecuteLogic()
    {
        if (IsServer && PlayerObject.GetComponent<ChargedHornController>() is { } horn)
            horn.StartChargedHornAttack(Direction.Length() > ShortestDirection ? Vector3.Normalize(Direction) : Vector3.Zero, Special.InputTick);

        base.ExecuteLogic();
    }
}
