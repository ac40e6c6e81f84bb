/*
 * Listens on the server to SpikyTouchController, which raises its event after it has hurt an
 * attacker. Each event pushes the attacker and shows the effect, while the speed boost has a
 * longer cooldown of its own.
 */
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Movement;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>When the echidna's spikes hurt an attacker, pushes the attacker away and makes the echidna faster.</summary>
public sealed partial class HardToQuillPrimalInstinct : PrimalInstinct
{
    private const float SecondsShown = 0.6f;

    [Field] private float _knockback = 40;
    [Field] private int _speedBoostTier = 8;

    /// <summary>Duration in milliseconds; the next value as well.</summary>
    [Field] private int _speedBoostDuration = 1500;

    [Field] private int _speedBoostCooldown = 5000;

    private int _nextAvailableSpeedBoostTick;

    public override void Enable()
    {
        base.Enable();
        if (IsServer)
            GetComponent<SpikyTouchController>()!.OnSkillActivated += OnPrick;
    }

    private void OnPrick(SceneObject attacker)
    {
        if (attacker.GetComponent<MovementController>() is { } movement)
            movement.AddSyncForce((attacker.Transform.Position - Transform.Position).ToDirection() * _knockback, Tick, MovementForceType.KnockBack);

        RpcStartEffect();
        // Shown for 0.6 seconds, which is less than the default second between two pricks, so one
        // effect ends before the next starts.
        StartRoutine(EndLater());
        // Only the boost waits. By default a prick at 0 s gives 1.5 s of speed, and one at 3 s
        // only pushes.
        if (Tick < _nextAvailableSpeedBoostTick)
            return;

        _nextAvailableSpeedBoostTick = Tick + ToTicks(_speedBoostCooldown);
        Affect(SceneObject, SpeedUp, _speedBoostTier, ToTicks(_speedBoostDuration), EffectType.PrimalSpeed);
    }

    private IEnumerator<Wait> EndLater()
    {
        yield return Wait.Seconds(SecondsShown);
        RpcEndEffect();
    }
}
