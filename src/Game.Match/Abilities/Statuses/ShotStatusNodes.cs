using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, makes the player's shots apply a status.</summary>
public sealed partial class AddStatusShootNode : ApplyStatusNode
{
    [Field] public VisualEffectWeapon EffectOnWeapon { get; set; }

    /// <summary>Id with which a later step removes the status from the shots.</summary>
    [Field(Alias = "shot")] public OutputDataPort<int> StatusShootId { get; set; } = OutputDataPort<int>.Unwired;

    protected override void Apply(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<StatusShootProvider>() is { } shots)
        {
            abilityInstance.SetData(
                StatusShootId,
                shots.AddStatusToShoot(Behaviour, DurationInTicks, abilitySystem.NetId, Attributes, EffectOnCharacter, EffectOnWeapon));
        }
    }
}

/// <summary>Removes a status from the player's shots.</summary>
public sealed partial class RemoveStatusShootNode : SingleExecutionAbilityNode
{
    [Field(Alias = "shot")] public InputDataPort<int> StatusShootId { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<StatusShootProvider>() is { } shots)
            shots.RemoveStatusToShoot(abilityInstance.GetData(StatusShootId), delayInSeconds: 0);
    }
}

/// <summary>On the server, removes a status from the player's hits.</summary>
public sealed partial class RemoveProjectileStatusNode : SingleExecutionAbilityNode
{
    [Field(Alias = "status")] public InputDataPort<ProjectileStatusParameters> StatusParameters { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.GetComponent<ProjectileStatusController>() is { } hits)
            hits.RemoveStatus(abilityInstance.GetData(StatusParameters));
    }
}
