/*
 * Runs a timed special on the server and tells clients when it starts and ends. Execute reads the
 * skill's numbers, locks movement and sets the end tick; after that, each fixed update either ends
 * the special or looks for players in a box ahead, spoils their aim and notes when each was first
 * caught. Time, stun, death, water and cancelling all end it through DeactivateSpecial, which
 * turns the noted ticks into a lasting effect. IsActive, Reach and Extent are synced, so that a
 * renderer can draw the area from them.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>
/// Special of the peacock: it fans out its tail, and enemies in front of it cannot
/// shoot straight. The longer they stay there, the longer that lasts afterwards.
/// </summary>
public sealed partial class MesmerizeController : GameNetworkBehaviour, IGameFixedUpdateObserver, IDynamicSkill, ICancellableSkill, IHealth, IBiomeObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const string Special = "Mesmerize";
    /// <summary>
    /// Size of the buffer for the overlap test, so at most 20 colliders are handled per tick.
    /// </summary>
    private const int MostLookers = 20;

    /// <summary>Seconds for which the effect lasts after an enemy was in front of the tail for only a moment.</summary>
    [Field] private float _minSlowDurationInSeconds = 0.5f;

    [Field] private float _maxSlowDurationInSeconds = 4;

    /// <summary>Seconds in front of the tail after which the effect lasts longest.</summary>
    [Field] private float _maxTimeInMesmerizeToReceiveFullEffectInSeconds = 3;

    /// <summary>Players with this status are not affected.</summary>
    [Field] private StatusBehaviour? _statusImmunity;

    private readonly Collider[] _touched = new Collider[MostLookers];
    /// <summary>
    /// Maps a player's net id to the tick in which it was first caught. An entry stays until the
    /// special ends, even if the player steps out of the area.
    /// </summary>
    private readonly Dictionary<uint, int> _mesmerizedPlayers = [];
    private MovementController _movement = null!;
    private VisibilityController? _visibility;
    private SkillProfile? _skill;
    private Vector3 _aimDirection;
    private float _range;
    private int _effectDuration;
    private int _endTick;

    [Sync] public partial bool IsActive { get; private set; }

    /// <summary>Distance that the effect reaches, up to the first wall.</summary>
    [Sync] public partial float Reach { get; private set; }

    /// <summary>Width of the affected area, in world units.</summary>
    [Sync] public partial float Extent { get; private set; }

    public bool InUse() => IsActive;

    public bool CanCancel() => IsActive;

    public void Cancel() => DeactivateSpecial();

    /// <summary>On the server, starts the special.</summary>
    public void Execute(SkillProfile skill, SpecialGameInput input)
    {
        // A call while the special runs is ignored, since it would overwrite the end tick and
        // forget the players caught so far.
        if (!IsServer || IsActive)
            return;

        var data = skill.SkillData;
        (_skill, _range, Extent) = (skill, data.Get<float>(NetworkDataType.Range), data.Get<float>(NetworkDataType.Radius));
        // Milliseconds become ticks by whole-number division, which drops the rest: at 30 ticks
        // per second, 250 ms would give 7500 / 1000 = 7 ticks.
        _effectDuration = data.Get<short>(NetworkDataType.FireDuration) * GameConstants.TicksPerSecond / 1000;
        _endTick = Tick + data.Get<short>(NetworkDataType.Duration) * GameConstants.TicksPerSecond / 1000;
        _aimDirection = input.MoveDir.ToVector3().ToDirection();
        _mesmerizedPlayers.Clear();
        // FindReach uses the direction and range set above, so it must come after them. The
        // direction then stays fixed until the special ends.
        Reach = FindReach();
        IsActive = true;
        if (_visibility.Exists())
            _visibility.ForceVisibility(true);

        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, skill, input);

        // This lock is not tied to the end tick, so DeactivateSpecial has to release it with the
        // same origin.
        _movement.LockMovement(LockOrigin.MesmerizeSpecial, SkillLocks.Endless, int.MaxValue);
        RpcStartMesmerize(input.MoveDir);
    }

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        if (!IsServer || !IsActive)
            return;

        // The end tick itself no longer affects anyone: with a start in tick 100 and a duration of
        // 60 ticks, the last Dazzle can run in tick 159.
        if (Tick >= _endTick || !_movement.Exists() || _movement.IsLockedStunOnTick(Tick))
            DeactivateSpecial();
        else
            Dazzle();
    }

    void IHealth.OnFall() => DeactivateSpecial();

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        // Only stepping from land into water ends the special; a change between two water biomes
        // does not.
        if (newBiome.IsWater() && !oldBiome.IsWater())
            DeactivateSpecial();
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _visibility = GetComponent<VisibilityController>();
    }

    [ClientCall(LastsUntil = nameof(RpcEndMesmerize))] private partial void RpcStartMesmerize(Vector2 shootDir);

    [ClientCall] private partial void RpcEndMesmerize();

    private void OnRpcStartMesmerize(Vector2 shootDir)
    {
        SceneObject.Face(shootDir.ToVector3());
        SceneObject.HoldAim();
        SceneObject.StartSpecial(new SpecialProperties(Special));
    }

    private void OnRpcEndMesmerize()
    {
        SceneObject.StopSpecial(new SpecialProperties(Special));
        SceneObject.ReleaseAim();
    }

    /// <summary>
    /// The guard lets the special end only once, so each caller may call this without checking
    /// whether it is running.
    /// </summary>
    private void DeactivateSpecial()
    {
        if (!IsServer || !IsActive)
            return;

        // Cleared before the observers are told, so if one of them calls Cancel in response, it
        // returns at the guard.
        IsActive = false;
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, _skill, "");

        // Has to run before the dictionary is cleared, because the first ticks decide how long the
        // effect lasts.
        foreach (var (player, since) in _mesmerizedPlayers)
            LeaveDazzled(player, since);

        _mesmerizedPlayers.Clear();
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.MesmerizeSpecial, 0);
        if (_visibility.Exists())
            _visibility.ForceVisibility(false);

        RpcEndMesmerize();
    }

    /// <summary>
    /// Measures from one unit above the peacock's position. A result below _range means that an
    /// obstacle cuts the area short.
    /// </summary>
    private float FindReach() =>
        GameplayHelper.MeasureWay(GameplayHelper.ObstaclesProjectileHitMask, Transform.Position + Vector3.UnitY, _aimDirection, _range);

    private void Dazzle()
    {
        var reach = FindReach();
        if (reach != Reach)
            Reach = reach;

        // The box takes half sizes and is centred half the range ahead. With a range of 8 and an
        // extent of 4, it starts at the peacock, ends 8 units ahead and spans 2 units to each
        // side. It ignores walls, which the distance check below accounts for.
        var count = Physics.OverlapBox(
            Transform.Position + _aimDirection * _range / 2, new Vector3(Extent / 2, 1, _range / 2), Rotation.Look(_aimDirection, Vector3.UnitY), _touched, GameplayHelper.PlayerMask);
        foreach (var touched in _touched.AsSpan(0, count))
        {
            // Distance counts only when a wall shortens the reach: with a reach of 5 out of 8, a
            // player 6 units away is skipped. Without a wall the whole box counts, even its far
            // corners, which are slightly farther away than the range.
            if (touched.GetComponent<PlayerController>() is not { } player || (reach < _range && Vector3.Distance(player.Transform.Position, Transform.Position) > reach) || !CanBeMesmerized(player))
                continue;

            // TryAdd keeps the first tick when the player is found again, so the time in
            // LeaveDazzled counts from the first contact.
            _mesmerizedPlayers.TryAdd(player.NetId, Tick);
            if (player.GetComponent<TimedShootModifier>() is not { } aim)
                continue;

            // Renewed in each tick in which the player is found, so it runs out only after the
            // player is no longer caught.
            aim.Activate(_effectDuration);
            if (player.GetComponent<VisibilityController>() is { } visibility)
                visibility.RefreshAction();
        }

        Array.Clear(_touched);
    }

    /// <summary>
    /// A player without a HealthController is left out, whereas a missing status, visibility or
    /// barrel component does not protect it.
    /// </summary>
    private bool CanBeMesmerized(PlayerController player) =>
        player.SceneObject != SceneObject && !player.IsChild
        && !Core.RefereeHolder.IsSameTeam(player.NetId, NetId, strongOnly: false)
        && player.GetComponent<HealthController>() is { } health && !health.IsDead()
        && !player.SceneObject.IsImmune
        && player.GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.UnderWater or PlayerStatus.Flying }
        && player.GetComponent<VisibilityController>() is var visibility && !(visibility.Exists() && visibility.HasType(VisibilityType.Barrel))
        && !player.GetComponent<BarrelController>().Exists()
        && !(_statusImmunity.Exists() && player.GetComponent<StatusSystem>() is { } statuses && statuses.HasBehaviourActive(_statusImmunity.BehaviourKey));

    /// <param name="since">Tick in which the player was first affected.</param>
    private void LeaveDazzled(uint player, int since)
    {
        var looker = GameNetworkHelper.GetObjectFromNetIdValue(player);
        if (!looker.Exists() || looker.GetComponent<TimedShootModifier>() is not { } aim)
            return;

        // The share grows from 0 to 1 with the time since the first contact. With the default
        // values, 1.5 of 3 seconds give 0.5, and so an effect of 0.5 + 0.5 * 3.5 = 2.25 seconds.
        var share = Math.Clamp((Tick - since) / (_maxTimeInMesmerizeToReceiveFullEffectInSeconds * GameConstants.TicksPerSecond), 0, 1);
        aim.Activate((int)(float.Lerp(_minSlowDurationInSeconds, _maxSlowDurationInSeconds, share) * GameConstants.TicksPerSecond));
    }
}
