using Engine;
using Game.Match.Characters;

namespace Game.Match.Abilities;

/// <summary>A value of the skill's data as it is at the moment.</summary>
public abstract partial class ParameterNetworkDataNode<T> : DataNode<T>
{
    private IAbilityInstance _abilityInstance = null!;

    [Field(Alias = "key")] public NetworkDataType NetworkData { get; set; }

    public override T? Value
    {
        get => _abilityInstance.GetData<T>(NetworkData);
        set { }
    }

    public override void Initialize(IAbilityInstance abilityInstance) => _abilityInstance = abilityInstance;
}
