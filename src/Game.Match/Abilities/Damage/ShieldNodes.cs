using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>On the server, changes the player's shield.</summary>
public abstract partial class ShieldNode : SingleExecutionAbilityNode
{
    [Field(Alias = "origin")] public ChangeHealthOrigin ShieldOrigin { get; set; }

    [Field] public bool IsInfinite { get; set; }

    [Field(Alias = "amount")] public InputDataPort<int> AmountPort { get; set; } = new();

    /// <summary>True if the amount replaces the present shield instead of adding to it.</summary>
    protected virtual bool OverridesShield => false;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var health = abilitySystem.HealthController;
        var amount = abilityInstance.GetData(AmountPort);
        if (abilitySystem.IsServer && health.Exists() && amount >= 1 && amount <= health.ShieldLimit)
            health.SetShield(TransformAmount(amount), ShieldOrigin, IsInfinite, skipSound: false, OverridesShield);
    }

    protected virtual int TransformAmount(int amount) => amount;
}

/// <summary>Adds to the player's shield.</summary>
public sealed partial class AddShieldNode : ShieldNode;

/// <summary>Takes away from the player's shield.</summary>
public sealed partial class RemoveShieldNode : ShieldNode
{
    protected override int TransformAmount(int amount) => -amount;
}

/// <summary>Gives the player a shield unless the present one is stronger.</summary>
public sealed partial class OverrideShieldIfHigherNode : ShieldNode
{
    protected override bool OverridesShield => true;
}
