/*
 * Connects a player's gameplay components to the pooled PlayerRenderer that draws the player on
 * this client. AwakeCallback finds the components and builds the helpers, OnInitialized takes a
 * renderer from the pool and replays the player's present state on it, UpdateLoop refreshes it,
 * and DestroyRenderer cleans it and gives it back. Between those points, game callbacks are passed
 * to the renderer or to a helper: Motion for position, Facing for aim, Fire for flames, Weapon for
 * the hand, _standing for side, stats and warnings, _fate for damage, death and return. Renderer
 * is null before and after that span, so handlers that touch it test it first. Camera effects go
 * through TryGetOwnCamera, which yields a camera only for the player this client controls or
 * watches.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine.Physics;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Objects;
using Game.Platform.Pools;
using Game.Platform.Sound;

namespace Game.Match.Players;

/// <summary>Shows the events of a player of the match on a client.</summary>
/// <remarks>Works from the player's start on this client until the player is removed, while the player is near enough to be shown.</remarks>
[Shows<PlayerController>]
public sealed partial class PlayerRendererController : BaseRendererController<PlayerRenderer>, IGameUpdateObserver, IGamePhysicsObserver,
    IHealth, IHit, IHitClient, ICriticalHit, IAttacker, IOnMaxHealthChanged, IPlayer, IOnAddPrestige,
    IMovement, IAimWeapon, ILake, IBuilding, IBiomeObserver, IShootable, IMelee, ISpecial, IPassiveSkill, IAbilityGraphRendererStep, IEffect, IStack,
    IForceVisibilityObserver, IDrawnPlace
{
    [Dependency] internal partial GameCore Core { get; }
    /// <summary>
    /// May be null, so IsWatched, IsHolder and FollowVisibility test it and then treat the player
    /// as not followed.
    /// </summary>
    [Dependency] internal partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>
    /// The watched player is still drawn when hidden from others, so the viewer does not lose sight
    /// of them; for another player the same status normally gives 0.
    /// </summary>
    private const float OwnHiddenOpacity = 0.6f;
    private const float PartlyHiddenOpacity = 0.5f;

    /// <summary>Damage above which a shot shakes the shooter's camera.</summary>
    private const int HeavyDamage = 300;

    /// <summary>Damage above which a special shakes its user's camera. Specials with continuous damage stay below.</summary>
    private const int HeavySpecialDamage = 120;

    /// <summary>
    /// The fields marked null! are filled in AwakeCallback and must not be read earlier.
    /// </summary>
    private PlayerController _player = null!;
    private PlayerStanding _standing = null!;
    private PlayerFate _fate = null!;
    /// <summary>
    /// This component and the two below may be missing; readers test them and fall back to a
    /// neutral answer, such as not dead or no corrections.
    /// </summary>
    private HealthController? _health;
    private MovementController? _movement;
    private VisibilityController? _visibility;
    /// <summary>
    /// Set by ShowHelpless and cleared by ShowRecovery. UpdateLoop hands it to Weapon.Update joined
    /// with IsDead, so a helpless player's weapon is treated like a dead one's.
    /// </summary>
    private bool _isHelpless;
    /// <summary>
    /// The out-of-sight state of the previous UpdateLoop, needed to recognise the first frame back
    /// in sight.
    /// </summary>
    private bool _wasOutOfSight;
    /// <summary>
    /// True once FollowVisibility has shown marks meant for the watched player, so StopWatching
    /// knows there is something to remove.
    /// </summary>
    private bool _wasWatched;

    /// <summary>
    /// These three helpers need only the controller. _standing, _fate and Weapon wait for
    /// AwakeCallback, because they take components found there.
    /// </summary>
    public PlayerRendererController()
    {
        Motion = new PlayerMotion(this);
        Facing = new PlayerFacing(this);
        Fire = new PlayerFire(this);
    }

    internal PlayerMotion Motion { get; }
    internal PlayerFacing Facing { get; }
    internal PlayerFire Fire { get; }
    /// <summary>
    /// Null until AwakeCallback has run.
    /// </summary>
    internal ShownWeapon Weapon { get; private set; } = null!;

    /// <summary>The player's relation to the viewer.</summary>
    internal PlayerSide Side => _standing.Side;

    /// <summary>The animal; null until the player's profile is known.</summary>
    public CharacterRenderer? Character => Renderer.Exists() ? Renderer.Character : null;

    /// <summary>
    /// Kept up to date even without a renderer, so OnInitialized can show the right state on a
    /// renderer created later.
    /// </summary>
    public bool IsInsideBuilding { get; private set; }

    /// <summary>Raised with the name of each event in the animal's animation clips.</summary>
    public event Action<string>? OnAnimationEvent;

    /// <summary>
    /// Compares visibility components, whereas IsHolder compares the player and also needs a
    /// started MainPlayer. Specials and passives receive this value as IsLocalPlayer; camera
    /// effects depend on IsHolder.
    /// </summary>
    public bool IsWatched => MainPlayer != null && _visibility.Exists() && MainPlayer.VisibilityHolder.IsSame(_visibility);

    Transform IDrawnPlace.DrawnPlace => Motion.Ground;

    /// <summary>
    /// A player without a health component counts as alive.
    /// </summary>
    internal bool IsDead => _health.Exists() && _health.IsDead();

    /// <summary>Whether this is the player that this client controls or watches.</summary>
    internal bool IsHolder => MainPlayer is { IsStarted: true } && MainPlayer.Behaviour == _player;

    public void UpdateLoop()
    {
        // FollowVisibility dereferences Renderer without a test of its own and relies on this one.
        if (!Renderer.Exists())
            return;

        _standing.Refresh();
        FollowVisibility();
        Fire.Update();

        // A player who comes into sight again appears there at once, without gliding from the last known position.
        var isOutOfSight = _visibility is { IsOutOfSight: true };
        // Also true for the first frame back in sight, through _wasOutOfSight. For the frames
        // hidden, hidden, seen, seen, Begin runs in the first three and normal motion resumes in
        // the fourth.
        if (isOutOfSight || _wasOutOfSight)
            Motion.Begin();

        _wasOutOfSight = isOutOfSight;
        // Runs after a possible Begin, so the frame is computed from the new starting point.
        // Without a movement component the count is 0.
        Motion.Update(_movement.Exists() ? _movement.CorrectionCount : 0);
        Weapon.Update(IsDead || _isHelpless);
    }

    public override void DestroyRenderer()
    {
        if (!Initialized)
            return;

        if (!Renderer.Exists())
            return;

        // The renderer returns to its pool, and must look new to the next player.
        Motion.End();
        // Motion and Facing are ended while Renderer is still set; it becomes null only in the
        // last step.
        Facing.End();
        // Must happen before the renderer is given back. Otherwise a renderer reused for another
        // player would still raise its animation events through this controller.
        Renderer.OnAnimationEvent -= HandleAnimationEvent;
        Renderer.ResetState();
        Renderer.DestroyCharacterRenderer();
        Core.SceneObjectFactory.Destroy(Renderer);
        // From here on, late callbacks fail their existence tests and do nothing.
        Renderer = null;
    }

    public void HideRenderer()
    {
        if (Renderer.Exists())
            Renderer.HideRenderer();
    }

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => _fate.OnTookDamage(damage, shield, origin);

    public void OnAddedShield() => _fate.OnAddedShield();

    public void OnHealed(ChangeHealthOrigin origin) => _fate.OnHealed(origin);

    public void OnGround(SceneObject? attacker) => _fate.OnGround(attacker);

    public void OnRevive() => _fate.OnRevive();

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => _fate.OnDied(attacker, killerWeapon);

    /// <summary>
    /// The game callback and the public ShowRespawn lead to the same call, so a respawn looks alike
    /// from either.
    /// </summary>
    public void OnRespawn() => _fate.ShowRespawn();

    /// <inheritdoc cref="PlayerFate.ShowRespawn"/>
    public void ShowRespawn() => _fate.ShowRespawn();

    /// <inheritdoc cref="PlayerFate.ShowFragPoints"/>
    public void ShowFragPoints(int points) => _fate.ShowFragPoints(points);

    public void OnReceiveHit(HitData hit)
    {
        // A renderer that exists but is inactive in the scene starts no hit animation.
        if (Renderer.Exists() && Renderer.SceneObject.ActiveInHierarchy)
            Renderer.StartHitAnimation(hit);
    }

    public void OnReceiveHitClient(HitClientData data)
    {
        if (Renderer.Exists())
            Renderer.OnReceiveHitClient(data);
    }

    public void PlayCriticalHitEffect()
    {
        if (Renderer.Exists())
            Renderer.Status.ShowCriticalHit();
    }

    /// <summary>Shakes the camera after a strong hit with the special, and marks the victim.</summary>
    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        // The tests run from cheap to specific. Damage of 119 is ignored and 120 counts; minion
        // damage and origins other than the special are left out, and so is a player whom the
        // camera does not follow.
        if (data.FinalDamage < HeavySpecialDamage || data.IsFromMinion || data.Origin.ToDeadlySkill() != SkillCategory.Special || !TryGetOwnCamera(out var camera))
            return;

        camera.Shake(0.25f, 0.5f, 0);
        // The pattern fails quietly when the damaged object has no such controller or its renderer
        // is null, so hitting something other than a shown player only shakes the camera.
        if (data.ObjectReceivingDamage.GetComponent<PlayerRendererController>() is { Renderer: var victim } && victim.Exists())
            victim.Status.ShowSpecialHit();
    }

    /// <summary>
    /// The health values are not used: a changed maximum, a changed profile and added prestige all
    /// lead to the same refresh of the stats.
    /// </summary>
    public void OnMaxHealthChanged(int oldMaxHealth, int newMaxHealth, HealthData currentHealth) => OnAddPrestige();

    public void OnPlayerProfileChanged(PlayerProfile profile) => OnAddPrestige();

    public void OnAddPrestige()
    {
        if (Renderer.Exists())
            _standing.RefreshStats();
    }

    public void OnBeforePhysics()
    {
        // Paired with OnAfterPhysics: Motion is told before and after the physics, but only once
        // this controller is initialized.
        if (Initialized)
            Motion.BeforePhysics();
    }

    public void OnAfterPhysics()
    {
        if (Initialized)
            Motion.AfterPhysics();
    }

    /// <summary>
    /// Reports that this controller never has a physics step waiting.
    /// </summary>
    public bool PendingPhysicsStep() => false;

    public void OnForceAdded(Vector3 force, MovementForceType forceType)
    {
        // Other force types are ignored here; only a knock-back is shown as a push.
        if (forceType == MovementForceType.KnockBack && Renderer.Exists())
            Renderer.ShowPush(force);
    }

    public void AddPredictedForce(Vector2 force, int tick) => Motion.AddPredictedForce(force, tick);

    public void OnStartMoving()
    {
        if (Renderer.Exists())
            Renderer.StartWalk();
    }

    public void OnStopMoving()
    {
        if (Renderer.Exists())
            Renderer.StopWalk();
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        if (!Renderer.Exists())
            return;

        // The player is turned before the aim animation is shown, so the animation starts with the
        // new direction already set.
        ForceAimRotation(dir);
        Renderer.ShowAimAnim(skillProfile, isCancelling);
    }

    public void ForceAimRotation(Vector2 dir) => Facing.Aim(dir);

    public void StopAimRotation() => Facing.StopSoon();

    public void StopAimRotationImmediately() => Facing.Stop();

    public void LockAllRotationChange() => Facing.IsLocked = true;

    public void UnlockAllRotationChange() => Facing.IsLocked = false;

    /// <summary>
    /// A null profile is allowed; ShowHelpless uses it to hide the aim whatever the skill.
    /// </summary>
    public void HideDynamicAim(SkillProfile? skillProfile)
    {
        if (Renderer.Exists())
            Renderer.HideAimAnim(skillProfile);
    }

    public void HideGenericAim(SkillProfile? skillProfile) => HideDynamicAim(skillProfile);

    public void DraggedAimToCenter(SkillProfile skillProfile)
    {
        if (Renderer.Exists())
            Renderer.CancelAimAnim();
    }

    public void StartSwimming()
    {
        // OnInitialized also calls this method for a player who is already swimming, so it must
        // work without a fresh entry into the water. In that case the splash is shown as well.
        if (!Renderer.Exists())
            return;

        Motion.Swim();
        Renderer.SetIsOnWater(true);
        StopAimRotation();
        Renderer.Status.SplashWater();
        if (TryGetOwnCamera(out var camera))
            camera.OnEnterWater();
    }

    public void StopSwimming()
    {
        if (!Renderer.Exists())
            return;

        Motion.LeaveWater();
        Renderer.SetIsOnWater(false);
        if (TryGetOwnCamera(out var camera))
            camera.OnLeaveWater();
    }

    public void StartUnderWater()
    {
        // Dead players are skipped here and in StopUnderWater, so neither call disturbs the way a
        // dead player is shown.
        if (!Renderer.Exists() || IsDead)
            return;

        Character!.ForceStopWaterEffect(trailOnly: false);
        if (TryGetOwnCamera(out var camera))
            camera.OnUnderwaterEnter();

        // Adds up the diving time of the components that grant some: 2 and 1.5 seconds give 3.5.
        // With none the sum is 0.
        Motion.Dive(SceneObject.GetComponents<IWalkUnderWater>().Sum(static dive => dive.WalkUnderWaterSeconds));
    }

    public void StopUnderWater(bool isGoingToGround)
    {
        if (!Renderer.Exists() || IsDead)
            return;

        Motion.Surface(isGoingToGround);
        // The camera is told of the surfacing only when the player is not going to ground.
        if (!isGoingToGround && TryGetOwnCamera(out var camera))
            camera.OnUnderwaterLeave();
    }

    public void OnEnterBuilding()
    {
        // Set before the renderer test, so entering a building without a renderer is remembered
        // and OnInitialized can repeat the call.
        IsInsideBuilding = true;
        if (!Renderer.Exists())
            return;

        // Under a roof the X-ray is on only for a player revealed by echolocation; OnExitBuilding
        // turns it on regardless.
        Renderer.SetXRay(_visibility.Exists() && _visibility.HasType(VisibilityType.EcholocationSpecial));
        Renderer.Label.SetUnderRoof(true);
    }

    public void OnExitBuilding()
    {
        IsInsideBuilding = false;
        if (!Renderer.Exists())
            return;

        Renderer.SetXRay(true);
        Renderer.Label.SetUnderRoof(false);
    }

    /// <summary>
    /// Only the new biome matters, because footprints depend on the present ground alone.
    /// </summary>
    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => ShowFootSteps(newBiome);

    public void UpdateWeapon(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate) => Weapon.Change(slotType, skillProfile, forceCreate);

    public void PointWeapon(InventorySlotType slotType, SkillProfile skillProfile, Vector2 direction)
    {
        // Takes the weapon first and then turns, so the player faces the shot with the right
        // weapon requested. Nothing is forced here.
        Weapon.Take(slotType, skillProfile, forceCreate: false);
        Facing.Shoot(direction);
    }

    public void LockWeaponChange() => Weapon.IsLocked = true;

    public void UnlockWeaponChange() => Weapon.IsLocked = false;

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId)
    {
        // Skills that are not weapons leave no trace here: no muzzle, no change of opacity and no
        // shake.
        if (!Renderer.Exists() || !category.IsWeaponSkill())
            return;

        Renderer.SetOpacity(1, force: false);
        var look = Weapon.Look;
        Renderer.ShowShootAnim(look.Exists() ? look.GetMuzzleFromDamage(damage) : null);
        // The limit itself counts: 300 shakes the camera, 299 does not.
        if (damage >= HeavyDamage && TryGetOwnCamera(out var camera))
            camera.Shake(0.12f, 0.12f, 0);
    }

    public void OnStartMeleeAttack()
    {
        if (!Renderer.Exists())
            return;

        // Whether the dash shows nitro is read from the player's items at the moment the attack
        // starts.
        Renderer.Status.ShowMeleeDashEffect(ItemKey.HasNitroItem(SceneObject, SkillCategory.Spear));
    }

    public void OnHitMeleeAttack(bool hasCollided)
    {
        if (!Renderer.Exists())
            return;

        Renderer.Status.HideMeleeDashEffect();
        // Reached for a miss too, since hasCollided is not consulted; the camera reacts to the end
        // of the attack.
        if (TryGetOwnCamera(out var camera))
            camera.OnMeleeSpear();
    }

    public void OnRoundMeleeAttack(bool isUnique, bool hasKnockback, float radius, float baseRadius)
    {
        if (!Renderer.Exists())
            return;

        Renderer.Status.RoundMeleeTrail(isUnique, hasKnockback, radius);
        if (TryGetOwnCamera(out var camera))
            camera.OnRoundSpear();
    }

    public void StartSpecial(SpecialProperties properties)
    {
        if (!Renderer.Exists())
            return;

        if (properties.Name is "FlyDive" or "Invisibility")
        {
            if (properties.Name == "FlyDive")
            {
                // The flag alone concerns walking from now on, so StopWalk follows to end a walk
                // that is already shown.
                Renderer.DisableWalkEffect = true;
                Renderer.StopWalk();
            }

            LockFootSteps(true);
        }

        // The copy made by "with" carries the viewer's relation to this player and leaves the
        // caller's properties untouched.
        Renderer.StartSpecialAnim(properties with { IsLocalPlayer = IsWatched });
    }

    public void StopSpecial(SpecialProperties properties)
    {
        if (!Renderer.Exists())
            return;

        if (properties.Name is "FlyDive" or "Invisibility")
        {
            // Reset for both specials; after Invisibility it was not raised by StartSpecial, so
            // this changes nothing there.
            Renderer.DisableWalkEffect = false;
            LockFootSteps(false);
        }

        Renderer.EndSpecialAnim(properties with { IsLocalPlayer = IsWatched });
    }

    public void StartPassive(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.ShowPassiveAnim(properties with { IsLocalPlayer = IsWatched });
    }

    public void StopPassive(SpecialProperties properties)
    {
        if (Character.Exists())
            Character.EndPassiveAnim(properties with { IsLocalPlayer = IsWatched });
    }

    /// <summary>
    /// The graph callback carries no properties, so defaults are sent, with only IsLocalPlayer
    /// filled in by StartPassive.
    /// </summary>
    public void OnStartPassiveSkillEffect() => StartPassive(default);

    public void OnStopPassiveSkillEffect() => StopPassive(default);

    public void UpdateRendererStep(int step)
    {
        if (Character.Exists())
            Character.ShowSpecialStep(step);
    }

    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (!Renderer.Exists())
            return;

        // Cases adjust this controller's own state or replace the effect. Unless a case returns,
        // the status display is told afterwards, also for effects without a case.
        switch (effect)
        {
            case EffectType.MolotovFire:
                Fire.SetMolotov(true);
                break;
            case EffectType.BuffaloThrust:
                Motion.Hop(durationInSeconds);
                break;
            // An opponent's DoctorsCoat becomes DoctorsCoatEnemy; a teammate's matches no case and
            // is shown as it is.
            case EffectType.DoctorsCoat when !Side.IsSameTeam:
                effect = EffectType.DoctorsCoatEnemy;
                break;
            case EffectType.Frozen:
                Renderer.ResetAnimation();
                break;
            case EffectType.KTarget:
                _standing.Warn(VisibilitySpecial.K);
                break;
            // A dead player does not become helpless, but the effect still reaches the status
            // display.
            case EffectType.PheromoneTarget when !IsDead:
                ShowHelpless();
                break;

            // These effects tell that an item is ready, which concerns only its owner.
            case EffectType.DefibrillatorReady or EffectType.DefibrillatorNotReady or EffectType.PheromoneReady or EffectType.ElectricGauntletsIsReady when !IsHolder:
                // Returns instead of breaking, so the status display is not told either. The guard
                // covers all four effects, since "or" binds more tightly than "when".
                return;
        }

        Renderer.Status.StartEffect(effect, durationInSeconds, objects);
    }

    public void StopEffect(EffectType effect, params object[] objects)
    {
        if (!Renderer.Exists())
            return;

        switch (effect)
        {
            case EffectType.MolotovFire:
                Fire.SetMolotov(false);
                break;
            case EffectType.KTarget:
                _standing.Warn(VisibilitySpecial.None);
                break;
            // Has no death test, unlike the start: a player who died while helpless must still
            // lose the helpless state, and ShowRecovery sorts that out.
            case EffectType.PheromoneTarget:
                ShowRecovery();
                break;
        }

        Renderer.Status.StopEffect(effect, objects);
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    public void OnStackChange(StackType type, int stacks)
    {
        // A count of 0 is let through for the dead as well, so that what was shown can be cleared;
        // a positive count on a dead player is dropped.
        if (Renderer.Exists() && (stacks == 0 || !IsDead))
            Renderer.Status.OnStackChanged(type, stacks);
    }

    public void OnForceVisibility(bool force)
    {
        if (!Character.Exists())
            return;

        Character.Look.OnForceVisibility(force, toOpacity: 1);
        // Adding and removing use the same name as key. A forced reveal inside a building removes
        // the entry, so no X-ray is forced through the roof.
        if (force && !IsInsideBuilding)
            Character.Look.AddForceXRay(nameof(OnForceVisibility), enableInBush: true);
        else
            Character.Look.RemoveForceXRay(nameof(OnForceVisibility), enableInBush: true);
    }

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>();
        _movement = GetComponent<MovementController>();
        _visibility = GetComponent<VisibilityController>();
        _standing = new PlayerStanding(this, _player, _health);
        _fate = new PlayerFate(this, _player, _health);
        Weapon = new ShownWeapon(this, GetComponent<GameInventoryController>()!);
        // Registered last, so the components and helpers are in place however soon the handler
        // runs.
        _player.AddStartHandler(Initialize);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // Paired with OnDisable: Motion rests while the component is switched off and is reset
        // when it comes back.
        Motion.Reset();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Motion.Rest();
    }

    protected override void OnInitialized()
    {
        // Without a profile the lookup gets a null key and skin 0. If it finds no model, Renderer
        // stays null and later callbacks have nothing to draw on.
        var (character, model) = AnimalLook.Find(_player.Profile?.CharacterKey, _player.Profile?.SkinId ?? 0);
        if (!model.Exists())
            return;

        // A new pool starts with one renderer, whose components have run Awake before the player's distance can switch it off.
        if (!Core.SceneObjectFactory.TryGetPool<string, IObjectPool>(nameof(PlayerRenderer), out _))
            Core.SceneObjectFactory.CreatePool<PlayerRenderer>(capacity: 1);

        var renderer = Core.SceneObjectFactory.Instantiate<PlayerRenderer>();
        renderer.SetupCharacterRenderer(character, model);
        // Must be set before the calls below, because StartSwimming, OnStartMoving and the
        // building handlers return at once without a renderer.
        Renderer = renderer;
        Renderer.OnAnimationEvent += HandleAnimationEvent;
        Motion.Begin();
        // From here on, the player's present state is replayed, since its events may have come
        // before there was a renderer to show them.
        if (_movement is { IsSwimming: true })
            StartSwimming();
        if (_movement is { IsMoving: true })
            OnStartMoving();

        _standing.Refresh();
        // Combines the special's properties with the tick held by the player, so the renderer gets
        // both in one value.
        Renderer.UpdateSpecialProperties(_player.SpecialProperties with { StartTick = _player.SpecialTick });
        Weapon.Update(IsDead);
        Renderer.Label.SetPlayerUIVisible(true);
        // The handler for the present side is called even if nothing changed, because the new
        // renderer needs its X-ray and label set either way.
        if (IsInsideBuilding)
            OnEnterBuilding();
        else
            OnExitBuilding();

        if (_visibility is { IsForcedVisible: true })
            OnForceVisibility(true);

        if (!_health.Exists())
            return;

        // Tested before IsOnGround, so a player who is dead or waiting to return is hidden, not
        // shown lying down. OnGround gets a null attacker, as the cause is not known here.
        if (_health.IsReallyDead() || _health.AwaitingRespawn)
            Renderer.HideRenderer();
        else if (_health.IsOnGround)
            OnGround(attacker: null);
    }

    protected override void OnChangeVisibility(bool visible)
    {
        if (!visible || !Initialized)
            return;

        // A player who was knocked down or killed out of sight must not stand when they come into sight.
        if (_health.Exists() && _health.IsOnGround)
            OnGround(attacker: null);
        else if (_health.Exists() && _health.AwaitingRespawn)
            HideRenderer();
    }

    /// <summary>Gets the camera, if it follows this player.</summary>
    private bool TryGetOwnCamera([NotNullWhen(true)] out GameplayCameraController? camera)
    {
        // Even for the followed player the main camera can be missing; the result is then false,
        // and callers may use the camera only after true.
        camera = IsHolder ? GameplayCameraController.Main : null;
        return camera.Exists();
    }

    /// <summary>Shows a player who cannot act although they are not hurt.</summary>
    private void ShowHelpless()
    {
        _isHelpless = true;
        Facing.Release();
        HideDynamicAim(skillProfile: null);
        // Locks the facing after Release, which ShowRecovery also calls when the state ends.
        Facing.IsLocked = true;
        // Relies on StartEffect having tested the renderer; a new caller must do the same.
        Renderer!.ShowGroundAnim();
        Weapon.Drop();
        if (_visibility.Exists())
            _visibility.RefreshAction();
    }

    private void ShowRecovery()
    {
        // Cleared even for a dead player; otherwise the weapon would still be treated as that of a
        // helpless player after a revival. Only a living player goes on to stand up and take the
        // weapon again.
        _isHelpless = false;

        // Also for a player who has fallen meanwhile, and may stand up again, or whose burst went on.
        Facing.Release();
        if (IsDead)
            return;

        Renderer!.ShowReviveAnim();
        Weapon.TakeUp();
    }

    private void HandleAnimationEvent(string eventName) => OnAnimationEvent?.Invoke(eventName);

    private void FollowVisibility()
    {
        if (MainPlayer == null || !_visibility.Exists())
            return;

        var viewer = MainPlayer.VisibilityHolder;
        var status = viewer.Status(_visibility);
        // Divides other players, whose opacity says what the viewer may see, from the watched one,
        // who also gets warnings and blindness.
        if (!viewer.IsSame(_visibility))
        {
            // Called on each pass for players who are not watched; _wasWatched lets the removal
            // happen only once after a change of view.
            StopWatching();

            // Players revealed by echolocation are visible through all obstacles.
            var hidden = _visibility.HasType(VisibilityType.EcholocationSpecial) && !_visibility.IsOutOfSight ? 1 : 0;
            // The echolocation value applies only to the last arm. A hidden player gets 1 if
            // revealed and in sight range, otherwise 0, but a partly visible one stays at 0.5 even
            // when revealed.
            Renderer!.SetOpacity(status switch { VisibilityStatus.Visible => 1, VisibilityStatus.PartiallyVisible => PartlyHiddenOpacity, _ => hidden }, force: false);
            return;
        }

        var opacity = status switch { VisibilityStatus.Visible => 1, VisibilityStatus.PartiallyVisible => Renderer!.Character.Exists() ? Renderer.Character.PartlyHiddenOwn : 1, _ => OwnHiddenOpacity };
        // The barrel overrides the computed opacity: a watched player who would be at 0.6 while
        // hidden is drawn at 0 inside it.
        Renderer!.SetOpacity(_visibility.HasType(VisibilityType.Barrel) ? 0 : opacity, force: false);
        _standing.WarnOfSight(_visibility.IsBeingSeenButItShouldNot);
        // Sending 0 when the player is not blind ends the display on the first pass after the
        // blindness is over.
        Renderer.Status.ShowBlindness(_visibility.IsBlind ? _visibility.BlindnessRadius : 0);
        _wasWatched = true;
    }

    /// <summary>Removes what only the watched player shows, after the viewer has turned to another one.</summary>
    private void StopWatching()
    {
        if (!_wasWatched)
            return;

        _wasWatched = false;
        _standing.Warn(VisibilitySpecial.None);
        Renderer!.Status.ShowBlindness(radius: 0);
    }

    /// <summary>Updates the footprints after a change of the player's visibility.</summary>
    public void RefreshFootSteps() => ShowFootSteps(Core.BiomeManager.GetBiome(Transform.Position).Type);

    /// <summary>Shows footprints on snow, unless the player hides in a barrel.</summary>
    private void ShowFootSteps(BiomeType biome)
    {
        // Passes false as well as true, so leaving snow or entering a barrel removes footprints. A
        // player without a visibility component counts as not in a barrel.
        if (Character.Exists() && Character.Particles.Exists())
            Character.Particles.ShowFootSteps(biome == BiomeType.Snow && !(_visibility.Exists() && _visibility.HasType(VisibilityType.Barrel)));
    }

    /// <summary>Suppresses footprints while the player flies or is hidden.</summary>
    private void LockFootSteps(bool isLocked)
    {
        if (!Character.Exists() || !Character.Particles.Exists())
            return;

        // Hidden before the lock is set, so the lock does not hold footprints that are still
        // showing.
        if (isLocked)
            Character.Particles.ShowFootSteps(false);

        Character.Particles.AreFootStepsLocked = isLocked;
        // Refreshed only after the release, from the biome at the present position. This catches a
        // biome change during the lock: a player who took off on sand and landed on snow gets
        // footprints.
        if (!isLocked)
            RefreshFootSteps();
    }
}
