/*
 * Counts on the server how long the salamander has been running, and starts a slide once the count
 * reaches the configured delay. The slide sets a synced flag, adds speed and raises the knockback
 * amplifier. Standing still, shooting, falling and most damage lead to TryStopSlide, which undoes
 * this. RpcShow carries both changes to clients, where OnRpcShow switches the effects on or off.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Passive of the salamander: after running for a while it slides and is faster, until it stands, shoots or is hurt.</summary>
public sealed partial class SlidePassiveController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth, IShootable, IKnockbackAmplifier
{
    /// <summary>
    /// Seconds that each tick counts as. A tick lasts about three times as
    /// long, so the slide begins after about three times the configured delay.
    /// </summary>
    private const float CountedSeconds = 1 / 60f;

    [Field] private float _delayToStartSlideInSeconds = 1.5f;

    /// <summary>Extra speed, in world units per second.</summary>
    [Field] private int _additionalVelocityInSlide = 5;

    [Field] private float _knockbackAmplifier = 20;

    private MovementController _movement = null!;
    private HealthController _health = null!;
    private SpeedShare _speed;
    /// <summary>
    /// Counted running time, in the units of CountedSeconds. It goes back to 0 whenever the run is
    /// broken and stays 0 during a slide.
    /// </summary>
    private float _seconds;

    [Sync] private partial bool IsSliding { get; set; }

    public float KnockbackAmplifier => IsSliding ? _knockbackAmplifier : 0;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        // The first matching case wins. A lock during movement restarts the count but does not end
        // a slide that is under way. With a delay of 1.5, about 90 running ticks in a row are
        // needed.
        if (_health.IsDead() || !_movement.Exists())
            _seconds = 0;
        else if (!_movement.IsMoving)
            TryStopSlide();
        else if (_movement.IsLocked || IsSliding)
            _seconds = 0;
        else if ((_seconds += CountedSeconds) >= _delayToStartSlideInSeconds)
            StartSlide();
    }

    void IHealth.OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        // Arena fire neither ends the slide nor restarts the count.
        if (!origin.IsArenaFire())
            TryStopSlide();
    }

    void IHealth.OnFall() => TryStopSlide();

    void IShootable.OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => TryStopSlide();

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _health = GetComponent<HealthController>()!;
    }

    [ClientCall(LastsUntil = nameof(RpcShow))] private partial void RpcShow(bool isSliding);

    private void StartSlide()
    {
        _seconds = 0;
        IsSliding = true;
        RpcShow(isSliding: true);
        _speed.Set(_movement, _additionalVelocityInSlide);
    }

    private void TryStopSlide()
    {
        // Reset even if there is no slide yet, so a shot or a wound also makes the salamander run
        // the full delay again.
        _seconds = 0;
        if (!IsServer || !IsSliding)
            return;

        IsSliding = false;
        RpcShow(isSliding: false);
        // A share of 0 takes the extra speed away again.
        _speed.Set(_movement, 0);
    }

    private void OnRpcShow(bool isSliding)
    {
        foreach (var shown in SceneObject.Each<IEffect>())
        {
            if (isSliding)
                shown.StartEffect(EffectType.Slide, 0);
            else
                shown.StopEffect(EffectType.Slide);
        }

        foreach (var shown in SceneObject.Each<IPassiveSkill>())
        {
            if (isSliding)
                shown.OnStartPassiveSkillEffect();
            else
                shown.OnStopPassiveSkillEffect();
        }
    }
}
