using Engine;

namespace Game.Match.Abilities;

/// <summary>Gives the value of the data node that a reference stands for.</summary>
public abstract partial class GetReferenceNode<T> : DataNode<T>
{
    private IAbilityInstance _abilityInstance = null!;

    [Field] public ReferenceData Reference { get; set; } = ReferenceData.Unwired;

    public override T? Value
    {
        get => _abilityInstance.GetDataByReference<T>(Reference.Id);
        set { }
    }

    public override void Initialize(IAbilityInstance abilityInstance) => _abilityInstance = abilityInstance;
}
