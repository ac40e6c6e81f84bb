using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, lets the player's shots bring a status.</summary>
public sealed partial class AddStatusShootNode : ApplyStatusNode
{
    [Field] public VisualEffectWeapon EffectOnWeapon { get; set; }

    /// <summary>What takes the status from the shots again.</summary>
    [Field(Alias = "shot")] public OutputDataPort<int> StatusShootId { get; set; } = OutputDataPort<int>.Unwired;

    protected override void Apply(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<StatusShootProvider>() is { } shots)
        {
            abilityInstance.SetData(
                StatusShootId,
                shots.AddStatusToShoot(Behaviour, TicksOf(abilityInstance), abilitySystem.NetId, CollectAttributes(abilityInstance), EffectOnCharacter, EffectOnWeapon));
        }
    }
}
