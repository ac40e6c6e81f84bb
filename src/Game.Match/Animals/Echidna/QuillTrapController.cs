/*
 * Runs a trap as a state machine on the server, while the synced properties carry what clients
 * need to draw it. Setup fills in the times, size and damage before spawning, and FixedUpdateLoop
 * does nothing until the arming tick. A deployed trap is either triggered, pricks once after a
 * delay and is then unspawned, or it times out and withers. Both the trigger check and the prick
 * search the same box through one shared buffer, so each search has to be used up before the next.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>
/// A trap of quills. After a delay it becomes invisible to enemies. When an enemy steps on it, it hurts and slows all enemies inside.
/// </summary>
[Spawned]
[Reusable]
public sealed partial class QuillTrapController : GameNetworkBehaviour, IGameFixedUpdateObserver, IPlayerOwner
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    /// <summary>
    /// Size of the search buffer, so one search yields at most ten colliders, obstacles included.
    /// </summary>
    private const int MostVisitors = 10;
    private const float HalfHeight = 1;
    private const float SecondsToWither = 1;

    [Field] private StatusBehaviour _slowDownBehaviour = null!;

    private readonly Collider[] _visitors = new Collider[MostVisitors];
    private int _damage;
    private int _slowTier;
    private int _slowDurationInTicks;
    private int _activationDelayInTicks;
    private int _activatedDurationInTicks;
    private int _actsAtTick;
    /// <summary>
    /// Has two uses: the expiry of a deployed trap, and after triggering the tick at which the trap
    /// is unspawned.
    /// </summary>
    private int _endsAtTick;
    private bool _hasActed;

    [Sync] private partial uint OwnerId { get; set; }

    [Sync] public partial QuillTrapState State { get; private set; }

    /// <summary>Tick from which on the trap is active and visible only to its team.</summary>
    [Sync] public partial int ArmingTick { get; private set; }

    /// <summary>Width and depth in world units.</summary>
    [Sync] public partial Vector2 Size { get; private set; }

    /// <summary>On the server, sets the trap's data before it is spawned.</summary>
    public void Setup(uint ownerId, SkillProfile skill)
    {
        var data = skill.SkillData;
        OwnerId = ownerId;
        // The skill's height is the trap's depth on the ground, not how far it rises.
        Size = new Vector2(data.Get<float>(NetworkDataType.Width), data.Get<float>(NetworkDataType.Height));
        ArmingTick = Tick + TicksOf(NetworkDataType.StartDelay);
        // The lifetime is given in seconds, unlike the other times, which are milliseconds. It
        // counts from arming, so the start delay does not shorten it.
        _endsAtTick = ArmingTick + data.Get<short>(NetworkDataType.QuillTrapLifetime) * GameConstants.TicksPerSecond;
        (_damage, _slowTier) = (data.Get<short>(NetworkDataType.Damage), data.Get<short>(NetworkDataType.MoveSpeed));
        _slowDurationInTicks = TicksOf(NetworkDataType.MoveSpeedDuration);
        _activationDelayInTicks = TicksOf(NetworkDataType.ActivationDelay);
        _activatedDurationInTicks = TicksOf(NetworkDataType.EndDelay);

        int TicksOf(NetworkDataType milliseconds) => ToTicks(data.Get<short>(milliseconds));
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || _unspawned || Tick < ArmingTick)
            return;

        switch (State)
        {
            // Tested before the expiry, so an enemy who steps in on the last tick still triggers
            // the trap.
            case QuillTrapState.Deployed when IsSteppedInto():
                State = QuillTrapState.Activated;
                _actsAtTick = Tick + _activationDelayInTicks;
                // Replaces the expiry. Stepped on at tick 100 with a delay of 10 and an end delay
                // of 20, the trap pricks at 110 and goes at 130.
                _endsAtTick = _actsAtTick + _activatedDurationInTicks;
                break;
            case QuillTrapState.Deployed when Tick >= _endsAtTick:
                State = QuillTrapState.TimedOut;
                // No case handles the timed-out state, so the trap can no longer trigger while the
                // renderer lets it sink, which takes half a second.
                UnspawnAfterDelay(SecondsToWither);
                break;
            case QuillTrapState.Activated when !_hasActed && Tick >= _actsAtTick:
                _hasActed = true;
                // Searches anew, so whoever left during the delay is spared and whoever came in is
                // hurt.
                Prick();
                break;
            case QuillTrapState.Activated when _hasActed && Tick >= _endsAtTick:
                Unspawn();
                break;
        }
    }

    public uint GetOwnerId() => OwnerId;

    public void SetOwnerId(uint ownerID) => OwnerId = ownerID;

    private bool IsSteppedInto()
    {
        var isSteppedInto = false;
        foreach (var visitor in FindVisitors())
            isSteppedInto |= IsPrey(visitor, out _) && IsSomebodys(visitor);

        // Drops the references, so that the buffer does not keep colliders alive between searches.
        Array.Clear(_visitors);
        return isSteppedInto;
    }

    /// <summary>
    /// Does not ask whether a visitor belongs to somebody, so an ownerless object with health
    /// cannot set off the trap but is hurt by it.
    /// </summary>
    private void Prick()
    {
        foreach (var visitor in FindVisitors())
        {
            // An immune player triggers the trap but is not hurt.
            if (IsPrey(visitor, out var health) && !visitor.SceneObject.IsImmune)
                Hurt(visitor.SceneObject, health);
        }

        Array.Clear(_visitors);
    }

    private void Hurt(SceneObject victim, HealthController health)
    {
        // A victim hidden in a barrel takes the damage but is not slowed.
        var isInBarrel = victim.GetComponent<VisibilityController>() is { } visibility && visibility.HasType(VisibilityType.Barrel);
        if (!isInBarrel && victim.GetComponent<StatusSystem>() is { } statuses)
            statuses.Apply(_slowDownBehaviour, _slowDurationInTicks, NetId, new Dictionary<string, float> { [StatusAttributes.Value] = _slowTier }, EffectType.SlowStatus);

        health.TakeDamage(_damage, GameNetworkHelper.GetObjectFromNetIdValue(OwnerId), ChangeHealthOrigin.DamageQuillTrap, bypassInvincibility: false, isCritical: false);
    }

    private ReadOnlySpan<Collider> FindVisitors()
    {
        // Half the extents, with the centre raised by half the height, so that the box stands on
        // the ground. A size of 3 by 2 gives 1.5, 1 and 1, and reaches from 0 to 2 units up.
        var size = new Vector3(Size.X / 2, HalfHeight, Size.Y / 2);
        return _visitors.AsSpan(0, Physics.OverlapBox(Transform.Position + new Vector3(0, HalfHeight, 0), size, Transform.Rotation, _visitors, GameplayHelper.PlayerMask | GameplayHelper.ObstaclesProjectileHitMask));
    }

    /// <summary>
    /// Spares the dead, the owner's side and its belongings, and anyone under water. Visitors
    /// without a MovementController count as above water. The health is only usable when the result
    /// is true.
    /// </summary>
    private bool IsPrey(Collider visitor, out HealthController health)
    {
        health = visitor.GetComponent<HealthController>()!;
        return health.Exists() && !health.IsDead() && !IsFriend(health.NetId)
            && !(visitor.GetComponent<IPlayerOwner>() is { } thing && IsFriend(thing.GetOwnerId()))
            && visitor.GetComponent<MovementController>() is not { IsUnderWater: true };
    }

    /// <summary>Whether a visitor is a player or belongs to one. The arena's own crates and barrels do not trigger the trap.</summary>
    private static bool IsSomebodys(Collider visitor) =>
        visitor.GetComponent<PlayerController>().Exists() || visitor.GetComponent<IPlayerOwner>()?.GetOwnerId() > 0;

    private bool IsFriend(uint netId) => netId == OwnerId || Core.RefereeHolder.IsSameTeam(netId, OwnerId, strongOnly: false);
}
