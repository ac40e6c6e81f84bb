using Engine.Physics;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Collects the status systems of those who have one.</summary>
public sealed partial class GetStatusSystemListFromColliderList : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<List<StatusSystem>> ResultStatusSystems { get; set; } = OutputDataPort<List<StatusSystem>>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => abilityInstance.SetData(
        ResultStatusSystems, [.. (abilityInstance.GetData(Colliders) ?? []).Select(StatusReadings.FindStatuses).OfType<StatusSystem>()]);
}
