using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>Heals the ability's player for each target that the ability hits.</summary>
public sealed partial class HealSelfCallbackNode : ConditionalExecutionCallbackNode
{
    [Field(Alias = "percent")] public InputDataPort<float> HealPercent { get; set; } = new();

    [Field(Alias = "amount")] public InputDataPort<int> HealAmount { get; set; } = new();

    [Field] public ChangeHealthOrigin Origin { get; set; }

    /// <summary>Whether to heal by a share of the maximum health instead of an amount.</summary>
    [Field] public bool ShouldHealPercentage { get; set; }

    [Field] public bool Force { get; set; }

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        var health = origin.AbilitySystemObject.HealthController;
        if (!health.Exists())
            return;

        if (ShouldHealPercentage)
            health.HealPercent(origin.GetData(HealPercent), Origin, Force);
        else
            health.HealAmount(origin.GetData(HealAmount), Origin, Force);
    }
}
