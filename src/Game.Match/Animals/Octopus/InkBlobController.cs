/*
 * Runs the ink cloud on the server, with AreaSkillController deciding who is inside it.
 * SkillExecute ends the last cloud, holds the octopus still and starts the area; the callbacks
 * wired in AwakeCallback do the rest. Ink gives statuses to a target and records them in
 * CollidersAffectedByArea, Linger lets them run out after the target has left, and Disperse does
 * this for all recorded targets when the cloud stops. That dictionary is the shared state: a
 * collider listed there counts as inked already.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Special of the octopus: it throws ink, which becomes a cloud that blinds and slows enemies.</summary>
public sealed partial class InkBlobController : GameNetworkBehaviour, IHealth, IMatchRefereeObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const string Special = "InkBlob";
    private const float SecondsToThrow = 0.2f;
    private const float DistanceToWall = 0.1f;

    [Field] private OctopusActiveProperties _activeSkillProperties = null!;

    private AreaSkillController _area = null!;
    private MovementController _movement = null!;
    private VisibilityController? _visibility;
    private bool _isThrowing;

    /// <summary>Called on the server for each enemy that enters the ink. It may return a further status, which ends with the ink.</summary>
    public Func<StatusSystem, IStatusBehaviourInstance?>? OnApplyForPrimal { get; set; }

    /// <summary>Raised on the server when an enemy with that further status leaves the ink.</summary>
    public event Action<IStatusBehaviourInstance>? OnEndForPrimal;

    public void SkillExecute(SkillProfile skill, SpecialGameInput input)
    {
        if (!ServerOnly())
            return;

        // A new cloud replaces the last cloud, so all players in the last cloud have now left it.
        Disperse(isDeadOrKnockOut: false);
        var data = skill.SkillData;
        Hold(true);
        StartRoutine(LetGo());
        // Duration and TravelTime are stored in milliseconds and passed on in seconds, so 1500
        // becomes 1.5. IsPrimal is fixed at the throw by whether a primal handler is set at that
        // moment.
        _area.StartAreaSkill(
            new SpecialProperties(
                Special, Damage: 0, Duration: data.Get<short>(NetworkDataType.Duration) / 1000f, Radius: data.Get<float>(NetworkDataType.Radius), PlayerNetId: NetId,
                Position: FindLanding(input.MoveDir.ToVector3() * data.Get<float>(NetworkDataType.Range)), IsPrimal: OnApplyForPrimal != null,
                TravelTime: data.Get<short>(NetworkDataType.TravelTime) / 1000f),
            delayCheckInTicks: 0,
            mask: -1);
    }

    /// <summary>
    /// Ends the hold early. When LetGo calls Hold(false) later, it finds _isThrowing already false
    /// and changes nothing.
    /// </summary>
    void IHealth.OnFall() => Hold(false);

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _visibility = GetComponent<VisibilityController>();
        _area = GetComponent<AreaSkillController>()!;
        // Ink serves both entering and staying, so a target whose blindness was refused at first
        // can be tried again while it stays in the cloud.
        _area.OnApplySkill += Ink;
        _area.OnStaySkill += Ink;
        _area.OnExitAreaSkill += Linger;
        _area.OnStopAreaSkill += Disperse;
        _area.OnAreaSkillFilter = IsExposed;
    }

    /// <summary>Removes the blindness, so that the player can see the end of the match.</summary>
    void IMatchRefereeObserver.OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
        if (_visibility.Exists())
            _visibility.RemoveBlindness(EffectType.Blind);
    }

    protected override void StartServerCallback()
    {
        _area.InitAuraSkillController();
        Core.RefereeHolder.AddObserver(this);
    }

    protected override void OnDestroy()
    {
        if (GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);

        base.OnDestroy();
    }

    /// <summary>
    /// Measures the free way one unit above the octopus's position, but applies the result from the
    /// position itself, so the raised start does not lift the cloud. If a way of 6 units measures
    /// only 4, the ink lands 4 units away in the same direction.
    /// </summary>
    private Vector3 FindLanding(Vector3 way)
    {
        var distance = GameplayHelper.MeasureWay(GameplayHelper.ObstacleMask, Transform.Position + Vector3.UnitY, way, way.Length(), DistanceToWall);
        return Transform.Position + way.ToDirection() * distance;
    }

    private IEnumerator<Wait> LetGo()
    {
        yield return Wait.Seconds(SecondsToThrow);
        Hold(false);
    }

    /// <summary>While the octopus throws, it stands still and is visible to everyone.</summary>
    private void Hold(bool isThrowing)
    {
        // Acts only when the state really changes, which pairs each lock with one unlock and makes
        // repeated calls harmless.
        if (!IsServer || _isThrowing == isThrowing)
            return;

        _isThrowing = isThrowing;
        if (_visibility.Exists())
            _visibility.ForceVisibility(isThrowing);

        if (!_movement.Exists())
            return;

        // The lock is requested as endless, so the release has to come from Hold(false), under the
        // same LockOrigin.
        if (isThrowing)
            _movement.LockMovement(LockOrigin.InkBlob, SkillLocks.Endless, int.MaxValue);
        else
            _movement.UnlockMovement(LockOrigin.InkBlob, 0);
    }

    /// <summary>
    /// Filter for the area skill. With occlusion on, the ray starts one unit above the octopus, not
    /// at the cloud, and runs parallel to the line from the octopus to the collider; an obstacle on
    /// it keeps the target out of the ink.
    /// </summary>
    private bool IsExposed(Collider collider)
    {
        if (!_activeSkillProperties.EnableInkCloudOcclusion)
            return true;

        var way = collider.Transform.Position - Transform.Position;
        return !Physics.Raycast(Transform.Position + Vector3.UnitY, way.ToDirection(), way.Length(), GameplayHelper.ObstacleMask);
    }

    private void Ink(Collider collider)
    {
        // A second entry for the same collider would overwrite the status handles that Linger and
        // Clean need to end the first ones.
        if (_area.CollidersAffectedByArea.ContainsKey(collider) || collider.GetComponent<StatusSystem>() is not { } statuses)
            return;

        var ink = _activeSkillProperties;
        var blindness = statuses.Add(ink.BlindStatusBehaviour, null, NetId, new Dictionary<string, float> { [StatusAttributes.Radius] = ink.BlindRadius }, EffectType.Blind);
        // Without blindness the target gets no slowness or primal status and is not recorded, so a
        // later call may try again.
        if (blindness == null)
            return;

        _area.CollidersAffectedByArea[collider] = new BlindedTarget
        {
            PlayerController = collider.GetComponent<PlayerController>(),
            Blindness = blindness,
            Slow = statuses.Add(ink.SlowStatusBehaviour, null, NetId, new Dictionary<string, float> { [StatusAttributes.Value] = ink.SlowTier }, EffectType.SlowStatus),
            Primal = OnApplyForPrimal?.Invoke(statuses),
        };
    }

    /// <summary>
    /// Starts the countdown of the effects when a target leaves. It keeps the entry in the
    /// dictionary, because Disperse calls it while looping over the same dictionary. The primal
    /// status gets no duration here; that is left to the subscribers of OnEndForPrimal.
    /// </summary>
    private void Linger(Collider collider)
    {
        if (!_area.CollidersAffectedByArea.TryGetValue(collider, out var affected) || affected is not BlindedTarget { PlayerController: var player } target || !player.Exists())
            return;

        target.Blindness.SetTicksDuration(_activeSkillProperties.BlindDurationInTicks);
        target.Slow?.SetTicksDuration(_activeSkillProperties.BlindDurationInTicks);
        if (target.Primal is { } primal)
            OnEndForPrimal?.Invoke(primal);
    }

    /// <summary>Ends the effects on everyone in the ink: after the usual delay, or at once if the octopus was knocked down.</summary>
    private void Disperse(bool isDeadOrKnockOut)
    {
        foreach (var (collider, affected) in _area.CollidersAffectedByArea)
        {
            if (!isDeadOrKnockOut)
                Linger(collider);
            else if (affected is BlindedTarget { PlayerController: var player } target && player.Exists())
                target.Clean();
        }

        // Has to follow the loop, which still needs the handles. Without it, Ink would take these
        // colliders for inked already and skip them in the next cloud.
        _area.CollidersAffectedByArea.Clear();
    }

    /// <summary>
    /// Keeps the handles of the statuses given to one target, so that exactly these can be timed or
    /// removed later. Slow and Primal may be null; Blindness may not, since Ink records nobody
    /// without it.
    /// </summary>
    private sealed class BlindedTarget : AffectedPlayer
    {
        public required IStatusBehaviourInstance Blindness { get; init; }

        public IStatusBehaviourInstance? Slow { get; init; }

        public IStatusBehaviourInstance? Primal { get; init; }

        public void Clean()
        {
            Blindness.Remove();
            Slow?.Remove();
            Primal?.Remove();
        }
    }
}
