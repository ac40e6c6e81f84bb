using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>A value of the skill's data as it is at the moment.</summary>
public abstract partial class ParameterNetworkDataNode<T> : ComputedDataNode<T>
{
    [Field(Alias = "key")] public NetworkDataType NetworkData { get; set; }

    protected override T? Compute(IAbilityInstance abilityInstance) => abilityInstance.GetData<T>(NetworkData);
}
