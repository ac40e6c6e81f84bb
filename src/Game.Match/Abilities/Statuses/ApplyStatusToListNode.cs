using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, gives a status to everybody whose status systems were collected.</summary>
public sealed partial class ApplyStatusToListNode : ApplyStatusNode
{
    [Field(Alias = "statusSystems")] public InputDataPort<List<StatusSystem>> StatusSystemList { get; set; } = new();

    [Field(Alias = "instances")] public OutputDataPort<List<IStatusBehaviourInstance>> AppliedList { get; set; } = OutputDataPort<List<IStatusBehaviourInstance>>.Unwired;

    protected override void Apply(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        List<IStatusBehaviourInstance> applied = [];
        foreach (var target in abilityInstance.GetData(StatusSystemList) ?? [])
        {
            if (target.Exists() && ApplyTo(target, abilityInstance) is { } status)
                applied.Add(status);
        }

        abilityInstance.SetData(AppliedList, applied);
    }
}
