/*
 * Runs a charge through pawing, running and tossing. SetupAttack stores the values and takes the
 * locks; FixedUpdateLoop waits for the pawing to end, hands the run to the base class and then
 * advances the victim. The base class reports back through the overridden callbacks, where a hit
 * on a living player creates a TossedPlayer on the server. Two endings overlap: the Finish routine
 * frees the buffalo shortly after the attack, while _setup and _victim last until the toss is
 * over.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>The buffalo's charge: it paws the ground, runs, and tosses the first enemy over its head.</summary>
public sealed partial class ChargedDashThrustController : BaseMeleeAttackController, IInterruptible
{
    /// <summary>
    /// The renderer and the sound controller compare this name with their own constant and ignore
    /// specials with another name, so the three must stay equal.
    /// </summary>
    private const string Special = "ChargedDashThrust";

    /// <summary>Seconds for which the buffalo stands still after the hit.</summary>
    private const float SecondsAfterHit = 0.2f;

    /// <summary>
    /// TossedPlayer reads its times from here on each tick, so the victim must be dropped before
    /// these values are replaced.
    /// </summary>
    private ChargedDashThrustProperties _properties;
    private TossedPlayer? _victim;
    /// <summary>
    /// Filled on the server alone; on a client it stays empty and the loop in End does nothing.
    /// </summary>
    private IActiveSkillProgress[] _observables = [];
    private Routine _finishing;
    /// <summary>
    /// True from SetupAttack until ResetController. It gates the tick loop and the calls to
    /// clients, so clear it last when a stop still has to be sent.
    /// </summary>
    private bool _setup;
    private bool _started;

    public void SetupAttack(ChargedDashThrustProperties properties)
    {
        // Ends the previous charge at once, so that every observer that was told of its start is also told of its end.
        if (_finishing.IsRunning)
        {
            StopRoutine(_finishing);
            End();
        }

        // Must precede the assignment below: it drops an old victim and, on the server, sends the
        // stop for a charge that is still set up.
        ResetController();
        (_properties, _setup) = (properties, true);
        SceneObject.Face(properties.Direction);
        SceneObject.HoldAim();
        // Released in OnTryHitMeleeAttack, earlier than the movement lock, which End releases.
        Inventory.LockInventory(LockOrigin.ChargedDashThrustBuffer, -1, int.MaxValue);
        if (!IsServer)
            return;

        _observables = GetComponents<IActiveSkillProgress>();
        foreach (var observer in _observables)
            observer.SkillStarted(SceneObject, Inventory.GetSkillInSlot(InventorySlotType.Special)!, null);

        Movement.LockMovement(LockOrigin.ChargedDashThrustBuffer, -1, int.MaxValue);
        RpcStartChargedDashThrustSpecial(0);
    }

    public override void FixedUpdateLoop()
    {
        if (!_setup || !Movement.Exists())
            return;

        // Comes before the start of the run, so a stun during the pawing cancels the charge before
        // it moves.
        if (Movement.IsLockedStunOnTick(Tick))
        {
            InterruptMeleeAttack();
            return;
        }

        if (!_started)
        {
            // With StartTick 100 and 20 ticks of pawing, the run starts at 120. The planned tick
            // is passed on instead of Tick, so a late first update does not shift it.
            var charge = _properties.StartTick + _properties.MovementDurationInTicks;
            if (Tick < charge)
                return;

            _started = true;
            SetupAttack(_properties.Direction, charge, _properties.SpeedModifier, _properties.RangeModifier, knockback: 0);
        }

        base.FixedUpdateLoop();
        if (_victim == null)
            return;

        _victim.Advance();
        if (_victim.IsOver)
            ResetController();
    }

    void IInterruptible.Interrupt() => InterruptMeleeAttack();

    protected override void OnStartMeleeAttack() => ShowStart(1);

    protected override void OnTryHitMeleeAttack(bool hasCollided)
    {
        // Step 0 tells clients that the attack is over, although a victim may still be in the air.
        if (IsServer && _setup)
            RpcStopChargedDashThrustSpecial(0, hasCollided);

        Inventory.UnlockInventory(LockOrigin.ChargedDashThrustBuffer, 0);
        _finishing = StartRoutine(Finish());
    }

    protected override void OnHitPlayer(HitInfo hit)
    {
        var target = hit.HitCollider.SceneObject;
        HitDelivery.Deliver(target, new HitData(
            NetId, -1, _properties.Damage, Knockback, Direction, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.ChargedDashThrust, IsCritical: false, StatusShootArray: null));
        // The victim's spikes may have knocked the buffalo down.
        if (!IsServer || !_setup)
            return;

        // A target killed by this hit, or one that is no player, cannot be tossed, so the charge
        // is reset at once.
        if (target.GetComponent<HealthController>() is { } health && target.GetComponent<PlayerController>().Exists() && !health.IsDead())
            _victim = new TossedPlayer(this, target);
        else
            ResetController();
    }

    protected override void InterruptMeleeAttack()
    {
        if (!_setup)
            return;

        Abandon();
        // Must run before ResetController, because it tells clients of the stop only while _setup
        // is true.
        OnTryHitMeleeAttack(hasCollided: false);
        ResetController();
    }

    [ClientCall] private partial void RpcStartChargedDashThrustSpecial(int step);

    [ClientCall] private partial void RpcStopChargedDashThrustSpecial(int step, bool hitPlayer);

    [ClientCall] private partial void RpcStartThrustEffect(uint victim, int stunInTicks);

    [ClientCall] private partial void RpcMoveToPosition(uint victim, Vector3 force, int tick);

    private static void OnRpcStartThrustEffect(uint victim, int stunInTicks)
    {
        foreach (var shown in GameNetworkHelper.GetObjectFromNetIdValue(victim).Each<IEffect>())
            shown.StartEffect(EffectType.BuffaloThrust, ToMilliseconds(stunInTicks) / 1000f);
    }

    private static void OnRpcMoveToPosition(uint victim, Vector3 force, int tick)
    {
        var movement = GameNetworkHelper.GetObjectFromNetIdValue<MovementController>(victim);
        // The server has already added this force in Throw; a host would otherwise apply it twice.
        if (!GameCore.IsServer && movement.Exists())
            movement.AddForce(force, tick, MovementForceType.AnimationMove);
    }

    private void OnRpcStartChargedDashThrustSpecial(int step) => SceneObject.StartSpecial(new SpecialProperties(Special) { Detail = step });

    private void OnRpcStopChargedDashThrustSpecial(int step, bool hitPlayer) =>
        SceneObject.StopSpecial(new SpecialProperties(Special, Duration: hitPlayer ? 1 : 0) { Detail = step });

    private void ShowStart(int step)
    {
        if (IsServer && _setup)
            RpcStartChargedDashThrustSpecial(step);
    }

    private IEnumerator<Wait> Finish()
    {
        yield return Wait.Seconds(SecondsAfterHit);
        End();
    }

    private void End()
    {
        foreach (var observer in _observables)
            observer.SkillEnd(SceneObject, Inventory.GetSkillInSlot(InventorySlotType.Special), "");

        if (Movement.Exists())
            Movement.UnlockMovement(LockOrigin.ChargedDashThrustBuffer, 0);

        SceneObject.ReleaseAim();
        // With a victim in hand _setup has to stay true, or FixedUpdateLoop would return early and
        // never throw it. The loop resets the controller once the toss is over.
        if (_victim == null)
            ResetController();
    }

    private void ResetController()
    {
        if (IsServer && _setup)
            RpcStopChargedDashThrustSpecial(1, hitPlayer: false);

        (_setup, _started, _victim) = (false, false, null);
    }

    /// <summary>The victim, on the server: it first hangs on the horns and then flies.</summary>
    private sealed class TossedPlayer
    {
        private const float TossForce = 15;

        /// <summary>Share of the total time after which the toss is shown.</summary>
        private const float ShownAtShare = 0.15f;

        private readonly ChargedDashThrustController _buffalo;
        private readonly PlayerController _player;
        private readonly Vector3 _behind;
        private readonly int _hitTick = Tick;
        private bool _isShown;
        private bool _isThrown;

        public TossedPlayer(ChargedDashThrustController buffalo, SceneObject player)
        {
            _buffalo = buffalo;
            _player = player.GetComponent<PlayerController>()!;
            // Fixed at the moment of the hit: a buffalo at the origin facing (0, 0, 1) gives (0,
            // 0, -1), so the victim flies over its back.
            _behind = buffalo.Transform.Position - buffalo.Transform.Forward;
            if (player.GetComponent<MovementController>() is { } movement)
                movement.LockMovement(LockOrigin.ChargedDashThrustSpecial, Times.TotalThrustInTicks, int.MaxValue);
            if (player.GetComponent<GameInventoryController>() is { } inventory)
                inventory.LockInventory(LockOrigin.Stun, Times.TotalThrustInTicks, int.MaxValue);
            if (player.GetComponent<VisibilityController>() is { } visibility)
                visibility.RefreshAction();
        }

        public bool IsOver => Tick - _hitTick >= Times.TotalThrustInTicks;

        private ChargedDashThrustProperties Times => _buffalo._properties;

        public void Advance()
        {
            var passed = Tick - _hitTick;
            // With 10 ticks hanging, 20 flying and 10 lying the total is 40: the toss is shown at
            // tick 6 after the hit, the throw comes at 10 and the end at 40.
            if (!_isShown && passed >= ShownAtShare * Times.TotalThrustInTicks)
            {
                _isShown = true;
                _buffalo.ShowStart(2);
            }

            if (_isThrown || passed < Times.BeforeThrustInTicks)
                return;

            _isThrown = true;
            if (_player.Exists())
                Throw();
        }

        private void Throw()
        {
            _buffalo.RpcStartThrustEffect(_player.NetId, Times.ThrustInTicks);
            // The force is set for a future tick, and clients receive that same tick, so both
            // sides apply it at one point of the simulation.
            var tick = Tick + GameConstants.InputDelay;

            // An enemy who is preparing the same charge cannot be tossed.
            if (_player.GetComponent<MovementController>() is not { } movement || movement.IsLockedOriginOnTick(LockOrigin.ChargedDashThrustBuffer, tick))
                return;

            var way = _behind - _buffalo.Transform.Position;
            // Normalizing a vector of length zero would give NaN, so a buffalo standing on that
            // very point throws with no force.
            var force = way.Length() > 1e-5f ? Vector3.Normalize(way) * TossForce : Vector3.Zero;
            movement.AddForce(force, tick, MovementForceType.AnimationMove);
            _buffalo.RpcMoveToPosition(_player.NetId, force, tick);
        }
    }
}
