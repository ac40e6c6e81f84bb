/*
 * Runs the giraffe's wide view from start to end. On the server, StartSpecial locks movement,
 * lengthens weapon range and sets the end tick; FixedUpdateLoop, a hit, a fall, a revive or a
 * cancel leads to StopSpecial, which undoes this and sets the cooldown. Both notify the
 * IActiveSkillProgress observers first. Clients follow the synced IsSpecialActive, whose change
 * handler updates sight, camera and animation.
 */
using Engine.Network;
using Game.Match.Cameras;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>The giraffe's special: it stretches its neck, sees and shoots farther, and is visible to all.</summary>
public sealed partial class WideRangeController
    : GameNetworkBehaviour, IGameFixedUpdateObserver, IHit, IHealth, IShootSpeedModifier, IAimTimeModifier, IReviveOnDeath, IDynamicSkill, ICancellableSkill
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    public const string Special = "WideRange";

    private const float SecondsToAppear = 0.1f;

    /// <summary>Distance within which the giraffe always sees into bushes, in world units.</summary>
    [Field] private float _normalGrassRadius = 11;

    [Field] private float _specialGrassRadius = 33;

    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private VisibilityController _visibility = null!;
    /// <summary>
    /// Set by StartSpecial; StopSpecial derives the length of the special, and from it the
    /// cooldown, from this tick.
    /// </summary>
    private int _startTick;
    private int _endTick;

    /// <summary>True if the giraffe can walk during the special. A stun then does not end it.</summary>
    public bool AllowMovement { get; set; }

    [Sync] public partial bool IsSpecialActive { get; private set; }

    /// <summary>
    /// A factor of 1 leaves the shooting speed as it is, both outside the special and while the
    /// skill is unknown.
    /// </summary>
    public float ShootSpeedModifier => IsSpecialActive && Skill is { } skill ? skill.Get<float>(NetworkDataType.ShootSpeedModifier) : 1;

    /// <summary>
    /// The skill stores a percentage: 150 becomes a factor of 1.5.
    /// </summary>
    public float AimTimeModifier => IsSpecialActive && Skill is { } skill ? skill.Get<short>(NetworkDataType.Speed) / 100f : 1;

    private bool IsMainPlayer => MainPlayer is { Behaviour: var player } && player.Exists() && player.SceneObject == SceneObject;

    /// <summary>The special's numbers; null on a client that does not know the giraffe's inventory yet.</summary>
    private NetworkData? Skill => _inventory.GetSkillInSlot(InventorySlotType.Special)?.SkillData;

    /// <summary>Returns the cooldown in ticks after a special of this many ticks.</summary>
    public static int GetTicksCooldownBasedOnTimePassed(int ticksPassed) =>
        (int)MathF.Round(MathF.Max((float)ticksPassed / GameConstants.TicksPerSecond * 0.4f + 0.5f, 1.2f) * GameConstants.TicksPerSecond);

    /// <summary>On the server, starts the special.</summary>
    public void StartSpecial(SpecialGameInput input)
    {
        if (IsSpecialActive)
        {
            Log.Error("You can't start an already started wide range special");
            return;
        }

        // Must come before the movement lock, because an observer may set AllowMovement, which
        // decides below whether the lock is taken.
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special)!, input);

        var skill = Skill!;
        _startTick = input.InputTick;
        // Converts milliseconds to ticks, rounding down: a duration of 2000 gives twice
        // TicksPerSecond. It counts from the tick of the input, not from the tick in which this
        // runs.
        _endTick = _startTick + skill.Get<short>(NetworkDataType.Duration) * GameConstants.TicksPerSecond / 1000;
        if (!AllowMovement)
            _movement.LockMovement(LockOrigin.WideRangeSpecial, -1, int.MaxValue);

        _inventory.SetRangeWeaponModifier(skill.Get<short>(NetworkDataType.Range));
        _visibility.ForceVisibility(true);
        // Set before Look, which picks the radius by this flag.
        IsSpecialActive = true;
        Look();
    }

    /// <summary>On the server, ends the special.</summary>
    public void StopSpecial()
    {
        if (!IsSpecialActive)
        {
            Log.Error("You can't stop wide range special because it's not executing");
            return;
        }

        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special), "");

        IsSpecialActive = false;
        Look();
        // The cooldown grows with the time used: 5 seconds give 5 * 0.4 + 0.5 = 2.5 seconds, while
        // 1 second would give 0.9 and is raised to the minimum of 1.2.
        _inventory.SetSpecialReadyAfter(GetTicksCooldownBasedOnTimePassed(Tick - _startTick));
        // Unlocks whether or not a lock was taken, since an observer may have changed
        // AllowMovement by now.
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.WideRangeSpecial, 0);

        _inventory.SetRangeWeaponModifier(0);
        _visibility.ForceVisibility(false);
    }

    public void FixedUpdateLoop()
    {
        // Ends the special when its time is up, when movement is gone, or at a stun, unless the
        // giraffe may walk.
        if (IsServer && IsSpecialActive && (Tick >= _endTick || !_movement.Exists() || (!AllowMovement && _movement.IsLockedStunOnTick(Tick))))
            StopSpecial();
    }

    public void OnReceiveHit(HitData hit) => Cancel();

    void IHealth.OnFall() => Cancel();

    public void OnReviveOnDeathUsed() => Cancel();

    public bool InUse() => IsSpecialActive;

    public bool CanCancel() => true;

    /// <summary>
    /// Checks the state itself, so hits, falls and revives can call it at any time without the
    /// error that StopSpecial logs.
    /// </summary>
    public void Cancel()
    {
        if (IsServer && IsSpecialActive)
            StopSpecial();
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _visibility = GetComponent<VisibilityController>()!;
    }

    /// <summary>
    /// Sets the normal radius before the first special, or the wide one if the special is already
    /// running.
    /// </summary>
    protected override void StartCallback() => Look();

    protected override void StartClientCallback() => StartRoutine(ShowLate());

    private void OnIsSpecialActiveChanging(bool isActive)
    {
        // An unchanged value must not start or stop the animation a second time.
        if (isActive == IsSpecialActive)
            return;

        // Assigned first because Look and Zoom read the property, not the argument.
        IsSpecialActive = isActive;
        Look();
        Zoom();
        if (isActive)
            SceneObject.StartSpecial(new SpecialProperties(Special));
        else
            SceneObject.StopSpecial(new SpecialProperties(Special));
    }

    /// <summary>Shows the special on a client that sees the giraffe only after the start.</summary>
    private IEnumerator<Wait> ShowLate()
    {
        yield return Wait.Seconds(SecondsToAppear);
        // The special may have ended during the wait, and then there is nothing to show.
        if (!IsSpecialActive)
            yield break;

        Zoom();
        SceneObject.StartSpecial(new SpecialProperties(Special));
    }

    private void Look()
    {
        _visibility.InsertOrUpdateRadiusOfType(VisibilityType.GiraffeSpecial, IsSpecialActive ? _specialGrassRadius : _normalGrassRadius);
        // The blindness radius is a factor of the normal sight: 33 / 11 gives 3 during the
        // special.
        if (IsServer)
            _visibility.SetNewBlindnessRadius(IsSpecialActive ? _specialGrassRadius / _normalGrassRadius : 1);
    }

    /// <summary>Widens the camera's range for everyone who plays or watches the giraffe. Aiming keeps the wider range.</summary>
    private void Zoom()
    {
        // Reuses an existing modifier, because both ShowLate and the change handler may call this
        // for the same special. If the special is off or its skill is unknown, the modifier is
        // removed instead.
        if (IsSpecialActive && Skill is { } skill)
            SceneObject.GetOrAddComponent<CameraModifier>().Range = skill.Get<short>(NetworkDataType.Radius);
        else if (GetComponent<CameraModifier>() is { } wide)
            wide.DestroyNow();

        // Only the client whose main player is this giraffe resets its camera here, after the
        // modifier has been changed.
        var camera = IsMainPlayer ? GameplayCameraController.Main : null;
        if (camera.Exists())
            camera.ResetZoom(ignoreLock: true);
    }
}
