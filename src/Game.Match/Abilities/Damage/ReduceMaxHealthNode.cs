using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>On the server, lowers the most health that a target can have.</summary>
public sealed partial class ReduceMaxHealthNode : SingleExecutionAbilityNode
{
    private const float Percent = 100;

    [Field] public InputDataPort<HealthController> Target { get; set; } = new();

    /// <summary>Of what the target started with.</summary>
    [Field] public InputDataPort<float> Percentage { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin ReductionOrigin { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var target = abilityInstance.GetData(Target);
        if (abilitySystem.IsServer && target.Exists())
            target.IncreaseMaxHealth(-abilityInstance.GetData(Percentage) / Percent, ReductionOrigin);
    }
}
