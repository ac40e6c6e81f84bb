using System.Numerics;
using Engine.Animation;
using Engine.Particles;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Cameras;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows one animal, in menus and in matches: how it moves, what it holds, how much of it is seen.</summary>
/// <remarks>What only one animal does stands in a class of its own, which overrides what it does otherwise.</remarks>
public partial class CharacterRenderer : CharacterLobbyAnimation, IGameUpdateObserver
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string RightHandJoint = "HandR";
    private const float StunStrength = 0.1f;
    private const float EndlessStun = 60;

    /// <summary>Where in its clip a throw lets go.</summary>
    private const float WoundUp = 0.32f;

    /// <summary>Leaves the head of an animal of the usual size above the water.</summary>
    private const float SwimmingDepth = 0.42f;

    /// <summary>What hangs on the player's screen above the animal keeps so far away from its head.</summary>
    private const float LabelDistance = 0.5f;

    /// <summary>The same from its ears, to the middle of the label.</summary>
    private const float LabelAboveEars = 0.65f;

    /// <summary>How far up the screen what is higher goes, beside what is farther away, as the camera of a match looks down.</summary>
    private const float ViewSlope = 1.2f;

    /// <summary>How far ahead of its feet an animal's head is while it runs.</summary>
    private const float RunningLean = 0.25f;

    /// <summary>What is written above the player is kept.</summary>
    [Field] private bool _uiEnabled = true;

    /// <summary>Blends between running ahead and aside, in place of four directions.</summary>
    [Field] private bool _interpolateMovAxis = true;

    [Field] private ParticleSystem[] _particlesToStopWhenStun = [];
    [Field] private ParticleSystem[] _particlesThatShouldHideInGrass = [];
    [Field] private EffectType[] _avoidPlayerEffect = [];

    /// <summary>What the beginning of its special leaves behind, whatever else the animal does then.</summary>
    [Field] private PooledParticleSystem? _specialMark;

    /// <summary>How its own player feels its special, and after how many seconds: as it leaps, or as it lands.</summary>
    [Field] private CameraShakeData? _specialShake;

    [Field] private float _specialShakeDelay;

    /// <summary>After how many seconds a part of a weapon that left the hand is there again.</summary>
    [Field] private Dictionary<string, float> _returns = new() { [Arrow] = 0.5f };

    /// <summary>The same for parts that grow there.</summary>
    [Field] private Dictionary<string, float> _grows = new() { [Bomb] = 0.55f, [Spear] = 0.55f };

    /// <summary>A part that is gone cannot leave once more.</summary>
    [Field] private bool _leavesOnce;

    private readonly List<Routine> _outOfSight = [];
    private float _reach;
    private CharacterGait _gait = null!;
    private Tween _stunTween;

    /// <summary>What the model's dust, ripples and trails come from.</summary>
    public CharacterParticleRenderer? Particles { get; private set; }

    /// <summary>How it is drawn.</summary>
    public CharacterLook Look { get; private set; } = null!;

    /// <summary>What it holds.</summary>
    public HeldWeapons Weapons { get; private set; } = null!;

    /// <inheritdoc cref="HeldWeapons.WeaponObj"/>
    protected SceneObject WeaponObj => Weapons.WeaponObj;

    /// <inheritdoc cref="HeldWeapons.CurrentIndex"/>
    protected int CurrentWeaponIndex => Weapons.CurrentIndex;

    /// <summary>What the animal holds leaves its hand when it shoots.</summary>
    public bool Throws { get; set; }

    /// <summary>The effect of whatever hits the animal and does nothing to it; none while it can be hurt.</summary>
    public virtual string? Deflection => null;

    /// <summary>Where shots leave the weapon.</summary>
    public virtual Transform FrontWeapon => Weapons.Front;

    /// <summary>The model itself, which turns on its own inside of the renderer.</summary>
    public Transform CharacterModel { get; private set; } = null!;

    /// <summary>Who the animal is, once it is set up.</summary>
    public CharacterObject? CharacterObj { get; private set; }

    /// <summary>The menu that shows the animal; none in a match.</summary>
    protected SceneObject? View { get; private set; }

    public AnimationEventController? AnimationEventController { get; private set; }

    /// <summary>None when the model has no such hand.</summary>
    public Transform? RightHand { get; private set; }

    /// <summary>Where stickers and signs stand above the animal.</summary>
    [Field] public Transform StickerUITransform { get; set; } = null!;

    /// <summary>Where the name and the health bar stand.</summary>
    [Field] public Transform PlayerUITransform { get; set; } = null!;

    /// <summary>The middle of the name and the health bar. Who looks away from the camera has his head farther up the screen, so they make way for it.</summary>
    public Vector3 LabelPosition =>
        PlayerUITransform.Position + Vector3.UnitZ * (_reach * CharacterModel.LossyScale.Y * MathF.Max(0, CharacterModel.Forward.Z));

    /// <summary>What menus frame to show the face.</summary>
    [Field] public Transform FaceUITransform { get; set; } = null!;

    /// <summary>Where the stars of who is dizzy go round.</summary>
    [Field] public Vector3 DizzyStarsPosition { get; set; }

    /// <summary>Grows as a whole, with all that hangs on it.</summary>
    [Field] public bool ScaleWholeRenderer { get; private set; }

    [Field] public bool InvertSpearRoundParticle { get; private set; }
    [Field] public bool ShowDeathVfx { get; private set; } = true;
    [Field] public bool ReplaceDeathVfxWithSmall { get; private set; }

    public IReadOnlyList<ParticleSystem> ParticlesThatShouldHideInGrass => _particlesThatShouldHideInGrass;

    /// <summary>Effects that are not shown on this animal at all.</summary>
    public IReadOnlyList<EffectType> AvoidPlayerEffect => _avoidPlayerEffect;

    /// <summary>Shown in a menu, not in a match.</summary>
    public bool IsLobby { get; private set; }

    public bool IsOnWater { get; private set; }

    public bool IsMoving { get; private set; }

    public bool IsDead { get; private set; }

    /// <summary>Hidden from aiming to the shot, or to the end of aiming.</summary>
    protected bool IsAimingLocked { get; private set; }

    /// <summary>The model looks where its player does even while he aims elsewhere.</summary>
    public bool ForceFollowPlayerRotation { get; set; }

    /// <summary>How deep the animal lies in the water.</summary>
    public virtual float WaterYOffset => SwimmingDepth;

    /// <summary>How well its own player sees it when others see it only from close by.</summary>
    public virtual float PartlyHiddenOwn => 0.75f;

    public Quaternion Rotation => CharacterModel.Rotation;

    /// <summary>How much it runs aside and ahead.</summary>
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

    /// <summary>Lets the animal start an effect on its player.</summary>
    public Action<EffectType, float>? StartSpecialSync { get; set; }

    /// <summary>Makes an animal: its model, and the renderer that its template names, else a plain one.</summary>
    /// <param name="template">What belongs to the animal beside its model; its objects may hang on the model's bones.</param>
    public static CharacterRenderer Create(Model model, SceneObject? template, SceneObject parent)
    {
        // Nothing awakes before all of it is there.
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

    /// <summary>Makes known who the animal is, with its sounds.</summary>
    /// <param name="view">The menu that shows it; none in a match.</param>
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

    /// <summary>Runs each frame of a match.</summary>
    public virtual void UpdateLoop()
    {
        MovementAxis = _gait.Turn(IsMoving, ForceFollowPlayerRotation, _interpolateMovAxis);
        var seconds = Runtime.Current.Time.Delta;
        if (seconds <= 0 || !IsUsable)
            return;

        var pace = _gait.MeasurePace(seconds);
        CharAnimator!.SetFloat(MoveMultiplierParam, IsOnWater ? 0.6f + pace : Math.Clamp(pace, 0.8f, 2));
    }

    /// <summary>Turns the animal towards angles of the world, or lets it look where it goes.</summary>
    public void SetRotation(bool active, Vector3 eulerAngles = default) => _gait.Aim = active ? eulerAngles : null;

    /// <summary>Stands and looks as its player does now, without turning there.</summary>
    public void Snap() => _gait.Snap();

    /// <summary>Shows the animal as well as others may see it; at 0 nothing of it is drawn.</summary>
    public virtual void SetOpacity(float opacity)
    {
        if (IsDead)
            return;

        Look.SetConcealment(opacity);
        if (Particles.Exists())
            Particles.SetOpacity(opacity);
    }

    /// <summary>Puts the weapon of a slot into the animal's hand.</summary>
    /// <param name="weapon">Its template; none for empty hands.</param>
    /// <param name="forceCreate">The slot may have got another weapon of the same name.</param>
    public virtual void ChangeWeapon(InventorySlotType slotType, SceneObject? weapon, Texture? weaponTexture, bool forceCreate)
    {
        if (!Weapons.Change(slotType, weapon, weaponTexture, forceCreate))
            return;

        PlayState(EmptyStateParam, ShootingLayerIndex, time: 1);
        SetInteger(WeaponParam, CurrentWeaponIndex);
    }

    /// <summary>Lets an animal that players only look at carry a weapon, as precious as most can be found.</summary>
    public void Shoulder(SkillObject weapon)
    {
        var rarity = weapon.Rarity.LastOrDefault(static rarity => rarity <= SkillRarity.Legendary);
        ChangeWeapon(InventorySlotType.FirstWeapon, weapon.GetTemplate(isUnique: false), weapon.GetTextureFromRarity(rarity), forceCreate: true);
        Weapons.Shoulder();
    }

    public virtual void ShowAimAnim(SkillProfile? skillProfile, bool isCancelling)
    {
        IsAimingLocked = true;
        if (skillProfile is { Category: SkillCategory.Special })
            AimSpecial(!isCancelling);
    }

    public virtual void HideAimAnim(SkillProfile? skillProfile)
    {
        IsAimingLocked = false;
        AimSpecial(false);
    }

    /// <summary>The player led his stick back to its middle.</summary>
    public virtual void CancelAimAnim(SkillProfile? skillProfile) => AimSpecial(false);

    public virtual void ShowShootAnim()
    {
        IsAimingLocked = false;
        if (!IsUsable)
            return;

        CharAnimator!.SetInteger(WeaponComplexityParam, 0);
        CharAnimator.SetFloat(WeaponMultiplierParam, 1);
        if (CurrentWeaponIndex == 0)
            return;

        // Who aimed has wound up already.
        PlayState(Shots[CurrentWeaponIndex - 1], ShootingLayerIndex, Throws ? WoundUp : 0);
        Weapons.Recoil();
    }

    /// <summary>A special of the animal begins, or goes on to its next step.</summary>
    public void BeginSpecial(SpecialProperties properties)
    {
        _specialMark.Begin();
        if (properties.IsLocalPlayer && _specialShake is var shake && shake.Exists())
            Tween.After(_specialShakeDelay, () => shake.Play(Transform)).For(Transform);

        ShowSpecialAnim(properties);
    }

    /// <inheritdoc cref="BeginSpecial"/>
    public virtual void ShowSpecialAnim(SpecialProperties properties) => PlayState(SpecialParam, SpecialLayerIndex);

    /// <summary>Shows one of the movements that simple specials are made of: 0 bites, 1 throws, 2 leaps.</summary>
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

    /// <summary>Hears of a special that others see, also when the animal comes into sight or back to life during it.</summary>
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
            _stunTween = CharacterModel.ShakePosition(new Vector3(StunStrength), seconds, vibrations: 100, fadeOut: false);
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

    /// <summary>Poses for the picture that its player sees when he is out.</summary>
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

    /// <summary>The animal is dead: nothing of it is seen, and nothing that it began goes on.</summary>
    public virtual void OnDeath()
    {
        IsDead = true;
        Weapons.RemoveForceHideWeapon();
        StopAllRoutines();
        Look.HideBody();
        Weapons.HideWeapons();
    }

    /// <summary>Makes the animal as it was at first.</summary>
    public virtual void ResetState()
    {
        IsDead = false;
        ForceFollowPlayerRotation = false;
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

    /// <summary>Ends whatever the animal is doing.</summary>
    public virtual void ResetAnimation()
    {
        ResetParticles();
        Tween.Complete(this);
        ResetLayerAnimations();
        if (!CharAnimator.Exists())
            return;

        CharAnimator.Rebind();
        CharAnimator.Evaluate(0);
    }

    /// <summary>Runs a method in steps, which go on while the animal is out of sight: hands that were emptied are to be filled again.</summary>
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

    /// <summary>Ends all that the animal was in the middle of.</summary>
    public new void StopAllRoutines()
    {
        base.StopAllRoutines();
        foreach (var routine in _outOfSight)
            routine.Stop();

        _outOfSight.Clear();
    }

    /// <summary>Shows that the player aims his special, or no longer does.</summary>
    protected virtual void AimSpecial(bool isAiming)
    {
    }

    /// <summary>Hears what the clips of the model call out. The base lets weapons that left the hand come back.</summary>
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

    protected override void LateUpdate()
    {
        if (!IsUsable)
            return;

        // A model that was switched off has forgotten all of it.
        CharAnimator!.SetInteger(WeaponParam, CurrentWeaponIndex);
        CharAnimator.SetBool(ThrowsParam, Throws);
        CharAnimator.SetBool(IsAimingParam, _gait.Aim != null);
    }

    /// <summary>A part of the weapon flies off, as the clip says; another one takes its place.</summary>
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

    /// <summary>From the ground to the tips of the ears. Also finds how far the head is ahead of them, as one sees it from above and behind.</summary>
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

    /// <summary>A joint of the model, or a place where things hang; none when the model lacks it. What hangs there has joints of its own.</summary>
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
