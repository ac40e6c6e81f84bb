/*
 * Turns health callbacks into HealthTriggerData events that carry the player's HealthController,
 * so that the checkers run by CheckTrigger can read the current health besides the event's own
 * values.
 */
using Game.Match.Health;

namespace Game.Match.Triggers;

/// <summary>Triggers skills at events of the player's health.</summary>
public sealed partial class HealthTriggerBehaviour : TriggerBehaviour<HealthTriggerData>, IHealth
{
    private HealthController _healthController = null!;

    /// <summary>
    /// A loss of shield alone counts, too: damage 0 and shield 5 give HasTookDamage true, while 0
    /// and 0 give false.
    /// </summary>
    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) =>
        CheckTrigger(new HealthTriggerData(_healthController, origin, HasTookDamage: shield > 0 || damage > 0, DeltaShield: shield, DeltaHealth: damage));

    public void OnAddedShield() => CheckTrigger(new HealthTriggerData(_healthController));

    public void OnHealed(ChangeHealthOrigin origin) => CheckTrigger(new HealthTriggerData(_healthController, origin));

    public void OnRevive() => CheckTrigger(new HealthTriggerData(_healthController));

    public void OnGround(SceneObject? attacker) => CheckTrigger(new HealthTriggerData(_healthController, Attacker: attacker));

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) =>
        CheckTrigger(new HealthTriggerData(_healthController, killerWeapon, attacker));

    public void OnRespawn() => CheckTrigger(new HealthTriggerData(_healthController));

    protected override void AwakeCallback()
    {
        // The base stores the PlayerController that CheckTrigger passes to the checkers.
        base.AwakeCallback();
        _healthController = GetComponent<HealthController>()!;
    }
}
