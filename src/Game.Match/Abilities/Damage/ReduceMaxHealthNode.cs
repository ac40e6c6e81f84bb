using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>On the server, lowers the maximum health of a target.</summary>
public sealed partial class ReduceMaxHealthNode : SingleExecutionAbilityNode
{
    private const float Percent = 100;

    [Field] public InputDataPort<HealthController> Target { get; set; } = new();

    /// <summary>Percent of the maximum health that the target started with.</summary>
    [Field] public InputDataPort<float> Percentage { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin ReductionOrigin { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var target = abilityInstance.GetData(Target);
        if (abilitySystem.IsServer && target.Exists())
            target.IncreaseMaxHealth(-abilityInstance.GetData(Percentage) / Percent, ReductionOrigin);
    }
}
