/*
 * Reads an integer from its port and stores it in the ability instance under the fixed key, on
 * whichever side runs the step, server or client.
 */
using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>Changes the data of the skill that runs.</summary>
public sealed partial class SetNetworkDataIntNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public NetworkDataType NetworkDataType { get; set; }

    [Field(Alias = "value")] public InputDataPort<int> NewInt { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.SetNetworkData(abilityInstance.GetData(NewInt), NetworkDataType);
}
