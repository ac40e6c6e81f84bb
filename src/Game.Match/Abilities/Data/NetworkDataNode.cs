using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>Takes a value over from the skill's data when the run begins.</summary>
public abstract partial class NetworkDataNode<T> : DataNode<T>
{
    [Field(Alias = "key")] public NetworkDataType NetworkKey { get; set; }

    public override void Initialize(IAbilityInstance abilityInstance) => Value = abilityInstance.GetData<T>(NetworkKey);
}
