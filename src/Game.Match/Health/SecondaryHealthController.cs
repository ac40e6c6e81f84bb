/*
 * Holds a synchronised pool of extra health and tells the HealthController, on the server, whether
 * to use it. EnableSecondaryHealth fills and registers the pool, TakeDamage drains it, and
 * DisableSecondaryHealth switches it off once nothing is left.
 */
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Health;

/// <summary>A second health that takes all damage, without any modifiers, until it is used up.</summary>
public sealed partial class SecondaryHealthController : GameNetworkBehaviour
{
    [Field] private HealthController _healthController = null!;
    [Field] private bool _isInvincible;

    [Sync] public partial int CurrentSecondaryHealth { get; private set; }

    public void EnableSecondaryHealth(int secondaryHealth)
    {
        CurrentSecondaryHealth = secondaryHealth;
        if (GameCore.IsServer)
            _healthController.SetupSecondaryHealth(this, isEnabled: true);
    }

    public void DisableSecondaryHealth()
    {
        CurrentSecondaryHealth = 0;
        if (GameCore.IsServer)
            _healthController.SetupSecondaryHealth(this, isEnabled: false);
    }

    /// <summary>On the server, damages the second health; false when it is invincible.</summary>
    public bool TakeDamage(int damage)
    {
        if (!ServerOnly() || _isInvincible)
            return false;

        // A hit larger than the pool still returns true: with 30 left, a hit of 50 gives -20,
        // which DisableSecondaryHealth sets to 0, and the caller is not told of the surplus 20.
        CurrentSecondaryHealth -= damage;
        if (CurrentSecondaryHealth <= 0)
            DisableSecondaryHealth();

        return true;
    }

    protected override void AwakeCallback()
    {
        if (!_healthController.Exists())
            _healthController = GetComponent<HealthController>()!;
    }

    protected override void StartCallback()
    {
        // Covers a value that was set before the start; zero registers the pool as disabled.
        if (GameCore.IsServer)
            _healthController.SetupSecondaryHealth(this, isEnabled: CurrentSecondaryHealth > 0);
    }
}
