using Game.Match.Arena;

namespace Game.Match.Abilities;

/// <summary>Lets the player notice at once what he stands on.</summary>
public sealed partial class ForceUpdateBiomeControllerNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<BiomeController>() is { } biome)
            biome.ForceUpdate();
    }
}
