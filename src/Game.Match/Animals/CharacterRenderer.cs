using System.Numerics;
using Engine.Animation;
using Engine.Particles;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows an animal in menus and matches: its movement, its weapons and its visibility.</summary>
/// <remarks>Derived classes add what only one animal does.</remarks>
public partial class CharacterRenderer : CharacterLobbyAnimation, IGameUpdateObserver
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string RightHandJoint = "HandR";
    private const float StunStrength = 0.1f;
    private const float EndlessStun = 60;

    /// <summary>Time within a throwing clip at which the weapon leaves the hand, as a share.</summary>
    private const float ThrowReleaseShare = 0.32f;

    /// <summary>Depth of a swimming animal in world units. The head of a normal-sized animal stays above the water.</summary>
    private const float SwimmingDepth = 0.42f;

    /// <summary>Distance between the animal's head and the labels above it, in world units.</summary>
    private const float LabelDistance = 0.5f;

    /// <summary>Distance from the ears to the middle of the name and health bar, in world units.</summary>
    private const float LabelAboveEars = 0.65f;

    /// <summary>
    /// Factor by which height moves a point up on the screen, relative to distance. It results from the angle of the match's camera.
    /// </summary>
    private const float ViewSlope = 1.2f;

    /// <summary>How far a running animal's head is ahead of its feet, in world units.</summary>
    private const float RunningLean = 0.25f;

    /// <summary>Whether to keep the name and health bar visible.</summary>
    [Field] private bool _uiEnabled = true;

    /// <summary>Whether to blend between forward and sideways movement, instead of using four fixed directions.</summary>
    [Field] private bool _interpolateMovAxis = true;

    [Field] private ParticleSystem[] _particlesToStopWhenStun = [];
    [Field] private PooledParticleSystem[] _particlesThatShouldHideInGrass = [];
    [Field] private EffectType[] _avoidPlayerEffect = [];

    /// <summary>Effect at the start of the special. It stays, whatever the animal does next.</summary>
    [Field] private PooledParticleSystem? _specialMark;

    /// <summary>Camera shake for the animal's own player, and its delay in seconds, for example until the landing.</summary>
    [Field] private CameraShakeData? _specialShake;

    [Field] private float _specialShakeDelay;

    /// <summary>Seconds after which a part of a weapon that left the hand reappears.</summary>
    [Field] private Dictionary<string, float> _returns = new() { [Arrow] = 0.5f };

    /// <summary>Seconds after which a part of a weapon that left the hand has grown again.</summary>
    [Field] private Dictionary<string, float> _grows = new() { [Bomb] = 0.55f, [Spear] = 0.55f };

    /// <summary>Whether a part that is gone cannot leave again before it is back.</summary>
    [Field] private bool _leavesOnce;

    private readonly List<Routine> _outOfSight = [];
    private float _reach;
    private CharacterGait _gait = null!;
    private Tween _stunTween;

    /// <summary>Dust, ripples and trails of the model.</summary>
    public CharacterParticleRenderer? Particles { get; private set; }

    /// <summary>Opacity, tint and outline of the animal.</summary>
    public CharacterLook Look { get; private set; } = null!;

    /// <summary>Weapons in the animal's hands.</summary>
    public HeldWeapons Weapons { get; private set; } = null!;

    /// <inheritdoc cref="HeldWeapons.WeaponObj"/>
    protected SceneObject WeaponObj => Weapons.WeaponObj;

    /// <inheritdoc cref="HeldWeapons.CurrentIndex"/>
    protected int CurrentWeaponIndex => Weapons.CurrentIndex;

    /// <summary>True if shooting throws the weapon.</summary>
    public bool Throws { get; set; }

    /// <summary>Name of the effect for hits that do no damage; null while the animal can be hurt.</summary>
    public virtual string? Deflection => null;

    /// <summary>Position at which shots leave the weapon.</summary>
    public virtual Transform FrontWeapon => Weapons.Front;

    /// <summary>The model. It turns independently of the renderer's own object.</summary>
    public Transform CharacterModel { get; private set; } = null!;

    /// <summary>Definition of the animal, once it is set up.</summary>
    public CharacterObject? CharacterObj { get; private set; }

    /// <summary>The menu that shows the animal; null in a match.</summary>
    protected SceneObject? View { get; private set; }

    public AnimationEventController? AnimationEventController { get; private set; }

    /// <summary>Null if the model has no right hand.</summary>
    public Transform? RightHand { get; private set; }

    /// <summary>Position of stickers and signs above the animal.</summary>
    [Field] public Transform StickerUITransform { get; set; } = null!;

    /// <summary>Base position of the name and health bar.</summary>
    [Field] public Transform PlayerUITransform { get; set; } = null!;

    /// <summary>
    /// Centre of the name and health bar. It moves up for an animal that faces away from the camera, whose head is higher on the screen.
    /// </summary>
    public Vector3 LabelPosition =>
        PlayerUITransform.Position + Vector3.UnitZ * (_reach * CharacterModel.LossyScale.Y * MathF.Max(0, CharacterModel.Forward.Z));

    /// <summary>Point at which menus aim their camera to show the face.</summary>
    [Field] public Transform FaceUITransform { get; set; } = null!;

    /// <summary>Position of the stars around the head of a dizzy animal.</summary>
    [Field] public Vector3 DizzyStarsPosition { get; set; }

    /// <summary>True if changes of the size affect the whole renderer, with all attached objects.</summary>
    [Field] public bool ScaleWholeRenderer { get; private set; }

    [Field] public bool InvertSpearRoundParticle { get; private set; }
    [Field] public bool ShowDeathVfx { get; private set; } = true;
    [Field] public bool ReplaceDeathVfxWithSmall { get; private set; }

    /// <summary>Effects that last while the animal may hide. Others would reveal it.</summary>
    public ReadOnlySpan<PooledParticleSystem> ParticlesThatShouldHideInGrass => _particlesThatShouldHideInGrass;

    /// <summary>Effects that are not shown on this animal.</summary>
    public IReadOnlyList<EffectType> AvoidPlayerEffect => _avoidPlayerEffect;

    /// <summary>True if the animal is shown in a menu.</summary>
    public bool IsLobby { get; private set; }

    public bool IsOnWater { get; private set; }

    public bool IsMoving { get; private set; }

    public bool IsDead { get; private set; }

    /// <summary>True while the player aims the special, and does not cancel the aim.</summary>
    protected bool IsAimingSpecial
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            AimSpecial(value);
        }
    }

    /// <summary>True if the model looks in the player's direction even while the player aims elsewhere.</summary>
    public bool ForceFollowPlayerRotation { get; set; }

    /// <summary>Depth of the animal in water, in world units.</summary>
    public virtual float WaterYOffset => SwimmingDepth;

    /// <summary>Opacity for the animal's own player while others can see it only from nearby.</summary>
    public virtual float PartlyHiddenOwn => 0.75f;

    public Quaternion Rotation => CharacterModel.Rotation;

    /// <summary>Sideways and forward movement relative to the model.</summary>
    public Vector2 MovementAxis
    {
        get;
        set
        {
            field = value;
            if (!IsUsable)
                return;

            CharAnimator!.SetFloat(HorizontalParam, value.X);
            CharAnimator.SetFloat(VerticalParam, value.Y);
        }
    }

    public event Action? StartInGameCallback;
    public event Action? MeleeStartCallback;
    public event Action? MeleeEndCallback;
    public event Action? EnterVictorySequence;
    public event Action<EffectType>? EffectCallback;

    /// <summary>Callback with which the animal starts an effect on its player.</summary>
    public Action<EffectType, float>? StartSpecialSync { get; set; }

    /// <summary>Creates an animal from its model. Uses the renderer in the template, or a plain one.</summary>
    /// <param name="template">Components besides the model. Its objects can be attached to the model's bones.</param>
    public static CharacterRenderer Create(Model model, SceneObject? template, SceneObject parent)
    {
        // The parent is inactive at first, so that no component awakes before the animal is complete.
        var workshop = new SceneObject("Workshop", parent);
        workshop.SetActive(false);
        var made = (template.Exists() ? template : Assets.Load<SceneObject>("AnimalRenderer")!).Instantiate(workshop);
        made.Name = model.Name;
        var body = model.Create(made);
        body.AddComponent<Animator>().Controller = AnimalMoves.Of(model);
        foreach (var hanging in made.GetComponentsInChildren<OnBone>(includeInactive: true))
            hanging.Hang(body.Transform);

        var renderer = made.GetComponent<CharacterRenderer>();
        if (!renderer.Exists())
            renderer = made.AddComponent<CharacterRenderer>();

        made.SetParent(parent, keepWorldPose: false);
        workshop.Destroy();
        return renderer;
    }

    /// <summary>Sets which animal this is, and its sounds.</summary>
    /// <param name="view">The menu that shows the animal; null in a match.</param>
    public virtual void Setup(CharacterObject? character, SceneObject? view, bool withSound, bool firstSoundDisabled)
    {
        if (!CharAnimator.Exists())
            return;

        var relay = CharAnimator.GetComponent<AnimationEventController>();
        AnimationEventController = relay.Exists() ? relay : CharAnimator.AddComponent<AnimationEventController>();
        AnimationEventController.OnAnimationEvent += HandleAnimationEvent;
        if (view.Exists())
        {
            IsLobby = true;
            if (Particles.Exists())
                Particles.DestroyParticles();
        }
        else
        {
            StartInGameCallback?.Invoke();
            if (Particles.Exists())
                Particles.Setup(AnimationEventController);
        }

        (CharacterObj, View) = (character, view);
        AnimationSound = GetComponent<CharacterAnimationSoundController>();
        if (AnimationSound.Exists() && character.Exists())
            AnimationSound.Setup(character, !withSound);
    }

    /// <summary>Called each frame of a match.</summary>
    public virtual void UpdateLoop()
    {
        MovementAxis = _gait.Turn(IsMoving, ForceFollowPlayerRotation, _interpolateMovAxis);
        var seconds = Runtime.Current.Time.Delta;
        if (seconds <= 0 || !IsUsable)
            return;

        var pace = _gait.MeasurePace(seconds);
        CharAnimator!.SetFloat(MoveMultiplierParam, IsOnWater ? 0.6f + pace : Math.Clamp(pace, 0.8f, 2));
    }

    /// <summary>Turns the animal to angles in world space, or lets it look in the direction of movement.</summary>
    public void SetRotation(bool active, Vector3 eulerAngles = default) => _gait.Aim = active ? eulerAngles : null;

    /// <summary>Sets the model to the player's present rotation, without a transition.</summary>
    public void Snap() => _gait.Snap();

    /// <summary>Sets how visible the animal is to others. At 0 it is not drawn.</summary>
    public virtual void SetOpacity(float opacity)
    {
        if (IsDead)
            return;

        Look.SetConcealment(opacity);
        if (Particles.Exists())
            Particles.SetOpacity(opacity);
    }

    /// <summary>Puts the weapon of a slot into the animal's hand.</summary>
    /// <param name="weapon">Template of the weapon; null for empty hands.</param>
    /// <param name="forceCreate">Recreate the weapon even if its name is the same, because the slot may have got another one.</param>
    public virtual void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        if (!Weapons.Change(slotType, weapon, weaponTexture, forceCreate))
            return;

        PlayState(EmptyStateParam, ShootingLayerIndex, time: 1);
        SetInteger(WeaponParam, CurrentWeaponIndex);
    }

    /// <summary>Gives a weapon of the highest common rarity to an animal that is only on display.</summary>
    public void Shoulder(SkillObject weapon)
    {
        var rarity = weapon.Rarity.LastOrDefault(static rarity => rarity <= SkillRarity.Legendary);
        ChangeWeapon(InventorySlotType.FirstWeapon, weapon.GetTemplate(isUnique: false), weapon.GetTextureFromRarity(rarity), forceCreate: true);
        Weapons.Shoulder();
    }

    public void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        if (skillProfile is { Category: SkillCategory.Special })
            IsAimingSpecial = !isCancelling;
    }

    public void HideAimAnim() => IsAimingSpecial = false;

    public virtual void ShowShootAnim()
    {
        if (!IsUsable)
            return;

        CharAnimator!.SetInteger(WeaponComplexityParam, 0);
        CharAnimator.SetFloat(WeaponMultiplierParam, 1);
        if (CurrentWeaponIndex == 0)
            return;

        // After aiming, the animal has already drawn back its arm, so the clip starts later.
        PlayState(Shots[CurrentWeaponIndex - 1], ShootingLayerIndex, Throws ? ThrowReleaseShare : 0);
        Weapons.Recoil();
    }

    /// <summary>Shows the start of a special, or its next step.</summary>
    public void BeginSpecial(SpecialProperties properties)
    {
        _specialMark.Begin();
        if (properties.IsLocalPlayer && _specialShake is var shake && shake.Exists())
            Tween.After(_specialShakeDelay, () => shake.Play(Transform)).For(Transform);

        ShowSpecialAnim(properties);
    }

    /// <inheritdoc cref="BeginSpecial"/>
    public virtual void ShowSpecialAnim(SpecialProperties properties) => PlayState(SpecialParam, SpecialLayerIndex);

    /// <summary>Plays one of the basic movements of specials: 0 bites, 1 throws, 2 leaps.</summary>
    public void ShowSpecialStep(int movement)
    {
        SetInteger(SpecialComplexityParam, movement);
        PlayState(SpecialParam, SpecialLayerIndex);
    }

    public virtual void EndSpecialAnim(SpecialProperties properties)
    {
    }

    public virtual void ShowPassiveAnim(SpecialProperties properties) => PlayState(PassiveStartParam, PassiveLayerIndex);

    public virtual void EndPassiveAnim(SpecialProperties properties)
    {
    }

    /// <summary>Called with the present special, also if the animal becomes visible or returns to life during it.</summary>
    public virtual void UpdateSpecialProperties(SpecialProperties properties)
    {
    }

    public virtual void ShowDizzyAnim()
    {
        Weapons.HideWeapons();
        PlayState(DeathParam, DeathLayerIndex);
    }

    public virtual void ShowReviveAnim()
    {
        ResetLayerAnimations();
        SetTrigger(EndDeathTrigger);
        Weapons.ShowWeapons();
    }

    public virtual void OnStartMeleeAttack() => MeleeStartCallback?.Invoke();

    public virtual void OnFinishMeleeAttack() => MeleeEndCallback?.Invoke();

    public virtual void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect == EffectType.Stun)
        {
            _stunTween.Kill(complete: true);
            var seconds = durationInSeconds > 0 ? durationInSeconds : EndlessStun;

            // Only to the sides, as the animal may still come down from a leap.
            _stunTween = CharacterModel.ShakePosition(new Vector3(StunStrength, 0, StunStrength), seconds, vibrations: 100, fadeOut: false).Additive();
        }

        EffectCallback?.Invoke(effect);
    }

    public virtual void StopEffect(EffectType effect, params object[] objects)
    {
        if (effect == EffectType.Stun)
            _stunTween.Kill(complete: true);
    }

    public virtual void OnTakeDamage(int amount, ChangeHealthOrigin origin)
    {
        PlayState(HitParam);
        PlayState(WinceParam);
    }

    public virtual void SetPlayerColors(PlayerSide side)
    {
    }

    public virtual void SetupWinAnimation()
    {
        EnterVictorySequence?.Invoke();
        PlayCharVictory();
        Look.SetRenderingFeaturesVisibility(0);
    }

    /// <summary>Poses for the screen that its player sees after being eliminated.</summary>
    public virtual void SetupDeathViewAnimation() => SetupWinAnimation();

    public void ShowDanceAnim()
    {
        Weapons.HideWeapons();
        PlayState(VictoryParam, VictoryLayerIndex);
    }

    public void StartWalk(bool walkEffect)
    {
        IsMoving = true;
        if (walkEffect)
            StartWalkEffect();
    }

    public void StopWalk(bool walkEffect)
    {
        IsMoving = false;
        if (walkEffect)
            StopWalkEffect();
    }

    public virtual void SetIsOnWater(bool status)
    {
        if (IsUsable && status != IsOnWater)
            CharAnimator!.CrossFade(status ? SwimState : MoveState, 0.2f, layer: 0);

        IsOnWater = status;
        if (Particles.Exists())
        {
            Particles.SetWaterRipple(status);
            Particles.SetWaterTrail(status);
        }

        if (status)
            StopWalkEffect();
        else if (MovementAxis != Vector2.Zero)
            StartWalkEffect();
    }

    public void ForceStartWaterEffect(bool trailOnly)
    {
        if (Particles.Exists())
            Particles.ForceStartWaterEffects(trailOnly);
    }

    public void ForceStopWaterEffect(bool trailOnly)
    {
        if (Particles.Exists())
            Particles.ForceStopWaterEffects(trailOnly);
    }

    /// <summary>Hides the dead animal and stops everything that it was doing.</summary>
    public virtual void OnDeath()
    {
        IsDead = true;
        Weapons.RemoveForceHideWeapon();
        StopAllRoutines();
        Look.HideBody();
        Weapons.HideWeapons();
    }

    /// <summary>Restores the initial state.</summary>
    public virtual void ResetState()
    {
        IsDead = false;
        ForceFollowPlayerRotation = false;
        IsAimingSpecial = false;
        Weapons.RemoveForceHideWeapon();
        Look.ForceUpdateOpacity();
        StopWalkEffect();
        SetOpacity(1);
        Weapons.DestroyWeapons();
        WeaponObj.SetActive(true);
        StopAllRoutines();
        Tween.Kill(Transform, complete: true);
        Tween.Kill(CharacterModel, complete: true);
    }

    /// <summary>Ends all animations.</summary>
    public virtual void ResetAnimation()
    {
        ResetParticles();
        Tween.Complete(this);
        ResetLayerAnimations();
        ResetAnimator();
    }

    /// <summary>Starts a routine that continues while the animal is not visible. Otherwise hidden weapons would not return to its hands.</summary>
    public new Routine StartRoutine(IEnumerable<Wait> steps)
    {
        var player = GetComponentInParent<PlayerRendererController>(includeInactive: true);
        if (!player.Exists())
            return base.StartRoutine(steps);

        var routine = player.StartRoutine(WhileItExists(steps));
        _outOfSight.RemoveAll(static other => !other.IsRunning);
        _outOfSight.Add(routine);
        return routine;
    }

    /// <summary>Stops all routines, including those that run while the animal is not visible.</summary>
    public new void StopAllRoutines()
    {
        base.StopAllRoutines();
        foreach (var routine in _outOfSight)
            routine.Stop();

        _outOfSight.Clear();
    }

    /// <summary>Shows that the player begins to aim the special, or stops.</summary>
    /// <remarks>
    /// Weapons are put away with <see cref="HeldWeapons.EmptyHands"/>. The object that holds them may still wait for its return after the last special.
    /// </remarks>
    protected virtual void AimSpecial(bool isAiming)
    {
    }

    /// <summary>Handles events of the model's animation clips. This one makes weapons that left the hand reappear.</summary>
    protected virtual void HandleAnimationEvent(string animEvent)
    {
        if (animEvent.StartsWith(HidePrefix, StringComparison.Ordinal))
            OnWeaponLeft(animEvent[HidePrefix.Length..]);
    }

    protected void ResetParticles()
    {
        foreach (var effect in _particlesToStopWhenStun)
        {
            if (effect.Exists())
                effect.Stop();
        }
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Particles = GetComponent<CharacterParticleRenderer>();

        // Waves stay visible, as they show whom they reach.
        var auras = GetComponentsInChildren<InstinctParticles>(includeInactive: true)
            .Select(static instinct => instinct.GetComponent<PooledParticleSystem>()!)
            .Where(static effect => effect.Template is { Main.Loop: true });
        _particlesThatShouldHideInGrass = [.. _particlesThatShouldHideInGrass, .. auras];

        CharacterModel = CharAnimator.Exists() ? CharAnimator.Transform : Transform;
        _gait = new CharacterGait(Transform, CharacterModel);
        var hidden = new HeldNames();
        Look = new CharacterLook(SceneObject, CharacterModel.SceneObject, hidden);
        var hand = FindBone(AnimalSkeleton.WeaponSocket);
        Weapons = new HeldWeapons(this, hidden, hand.Exists() ? hand.SceneObject : SceneObject);
        FindPlaces();
        if (CharAnimator.Exists() && !_uiEnabled && GetComponentInParent<PlayerRenderer>(includeInactive: true) is { } player)
            player.Label.DestroyAllUI();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (IsOnWater)
            PlayState(SwimState, layer: 0);
    }

    protected override void LateUpdate()
    {
        if (!IsUsable)
            return;

        // An animator forgets its parameters when its object was inactive.
        CharAnimator!.SetInteger(WeaponParam, CurrentWeaponIndex);
        CharAnimator.SetBool(ThrowsParam, Throws);
        CharAnimator.SetBool(IsAimingParam, _gait.Aim != null);
    }

    /// <summary>Hides a part of the weapon that is thrown, and schedules its return.</summary>
    private void OnWeaponLeft(string weaponName)
    {
        if (!Weapons.Holds(weaponName) || (_leavesOnce && Weapons.IsHidden(weaponName)))
            return;

        if (_grows.TryGetValue(weaponName, out var seconds))
            Weapons.Leave(weaponName, seconds, grows: true);
        else if (_returns.TryGetValue(weaponName, out seconds))
            Weapons.Leave(weaponName, seconds, grows: false);
    }

    private IEnumerable<Wait> WhileItExists(IEnumerable<Wait> steps)
    {
        using var step = steps.GetEnumerator();
        while (this.Exists() && step.MoveNext())
            yield return step.Current;
    }

    private void FindPlaces()
    {
        RightHand = FindBone(RightHandJoint);
        var hat = FindBone(AnimalSkeleton.HatSocket);
        var top = hat.Exists() ? hat.Position - Transform.Position : Vector3.UnitY;
        DizzyStarsPosition = DizzyStarsPosition == Vector3.Zero ? top with { X = 0 } : DizzyStarsPosition;
        StickerUITransform = Anchor(StickerUITransform, top.Y + 2 * LabelDistance);
        PlayerUITransform = Anchor(PlayerUITransform, MathF.Max(top.Y + LabelDistance, MeasureBody() + LabelAboveEars));
        FaceUITransform = Anchor(FaceUITransform, top.Y - LabelDistance);

        Transform Anchor(Transform? named, float height)
        {
            if (named.Exists())
                return named;

            var made = new SceneObject("Anchor", SceneObject).Transform;
            made.LocalPosition = new Vector3(0, height, 0);
            return made;
        }
    }

    /// <summary>Returns the height up to the ears. Also measures how far the head is ahead of them from the camera's angle.</summary>
    private float MeasureBody()
    {
        var body = GetComponentInChildren<SkinnedMeshRenderer>(includeInactive: true);
        if (!body.Exists() || !body.Mesh.Exists())
            return 0;

        var (height, farthest) = (body.Mesh.Bounds.Max.Y, 0f);
        foreach (ref readonly var vertex in body.Mesh.Vertices)
            farthest = MathF.Max(farthest, vertex.Position.Z - (height - vertex.Position.Y) / ViewSlope);

        _reach = farthest + RunningLean;
        return height;
    }

    /// <summary>Finds a bone or socket of the model; null if it has none. Ignores the bones of attached objects.</summary>
    protected Transform? FindBone(string name) => Array.Find(
        GetComponentsInChildren<Transform>(includeInactive: true),
        bone => bone.Name == name && !bone.GetComponentInParent<OnBone>(includeInactive: true).Exists());

    private void StartWalkEffect()
    {
        if (!IsOnWater && Particles.Exists())
            Particles.PlayWalk();
    }

    private void StopWalkEffect()
    {
        if (Particles.Exists())
            Particles.StopWalk();
    }
}
