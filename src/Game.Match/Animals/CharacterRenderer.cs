using System.Numerics;
using Engine.Animation;
using Engine.Particles;
using Engine.Sculpting;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;

namespace Game.Match.Animals;

/// <summary>Shows one animal, in menus and in matches: how it moves, what it holds, how much of it is seen.</summary>
/// <remarks>What only one animal does stands in a class of its own, which overrides what it does otherwise.</remarks>
public partial class CharacterRenderer : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const float RotationSnap = 130;
    private const float AxisSnap = 5;

    /// <summary>The speed at which the running clip's feet do not slip.</summary>
    private const float RunningSpeed = 4.2f;

    /// <summary>Leaves the head of an animal of the usual size above the water.</summary>
    private const float SwimmingDepth = 0.42f;

    /// <summary>What hangs on the player's screen above the animal keeps so far away from its head.</summary>
    private const float LabelDistance = 0.5f;

    /// <summary>What is written above the player is kept.</summary>
    [Field] private bool _uiEnabled = true;

    /// <summary>Blends between running ahead and aside, in place of four directions.</summary>
    [Field] private bool _interpolateMovAxis = true;

    [Field] private ParticleSystem[] _particlesToStopWhenStun = [];
    [Field] private ParticleSystem[] _particlesThatShouldHideInGrass = [];
    [Field] private EffectType[] _avoidPlayerEffect = [];

    private readonly List<Routine> _outOfSight = [];
    private EulerAnglesInterpolator _characterRotationInterpolator;
    private Vector2Interpolator _movementAxisInterpolator;
    private FloatInterpolator _movementAxisYInterpolator;
    private FloatInterpolator _speed;
    private Vector3 _lastPosition;
    private Vector3 _currentRotation;
    private bool _isRotationActive;

    /// <summary>The model's animator; none on a model that cannot move.</summary>
    protected Animator? CharAnimator { get; private set; }

    /// <summary>What the model's dust, ripples and trails come from.</summary>
    protected CharacterParticleRenderer? Particles { get; private set; }

    /// <summary>The sounds that animations ask for.</summary>
    protected CharacterAnimationSoundController? AnimationSound { get; private set; }

    protected int ShootingLayerIndex { get; private set; } = -1;
    protected int ShootingAdditiveLayerIndex { get; private set; } = -1;
    protected int SpecialLayerIndex { get; private set; } = -1;
    protected int PassiveLayerIndex { get; private set; } = -1;
    protected int VictoryLayerIndex { get; private set; } = -1;
    protected int DeathLayerIndex { get; private set; } = -1;
    protected int LobbyLayerIndex { get; private set; } = -1;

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

    protected bool IsDead { get; private set; }

    /// <summary>The model looks where its player does even while he aims elsewhere.</summary>
    public bool ForceFollowPlayerRotation { get; set; }

    /// <summary>How deep the animal lies in the water.</summary>
    public virtual float WaterYOffset => SwimmingDepth;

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

    /// <summary>The animal can move and is not switched off.</summary>
    protected bool IsUsable => CharAnimator.Exists() && CharAnimator.SceneObject.ActiveInHierarchy;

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
                Particles.Setup();
        }

        (CharacterObj, View) = (character, view);
        AnimationSound = GetComponent<CharacterAnimationSoundController>();
        if (AnimationSound.Exists() && character.Exists())
            AnimationSound.Setup(character, !withSound);
    }

    /// <summary>Runs each frame of a match.</summary>
    public virtual void UpdateLoop() => UpdateRotation();

    /// <summary>Turns the animal towards angles of the world, or lets it look where it goes.</summary>
    public void SetRotation(bool active, Vector3 eulerAngles)
    {
        _currentRotation = eulerAngles;
        SetRotation(active);
    }

    public void SetRotation(bool active) => _isRotationActive = active;

    /// <summary>Stands and looks as its player does now, without turning there.</summary>
    public void Snap()
    {
        _characterRotationInterpolator = new EulerAnglesInterpolator(Transform.EulerAngles, RotationSnap);
        CharacterModel.Rotation = Transform.Rotation;
        _lastPosition = Transform.Position;
        _speed = new FloatInterpolator(0);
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

    /// <summary>Hears what the clips of the model call out. The base lets weapons that left the hand come back.</summary>
    protected virtual void HandleAnimationEvent(string animEvent)
    {
        if (animEvent.StartsWith(HidePrefix, StringComparison.Ordinal))
            OnWeaponLeft(animEvent[HidePrefix.Length..]);
    }

    protected override void AwakeCallback()
    {
        Particles = GetComponent<CharacterParticleRenderer>();
        _characterRotationInterpolator = new EulerAnglesInterpolator(Vector3.Zero, RotationSnap);
        _movementAxisInterpolator = new Vector2Interpolator(Vector2.Zero, AxisSnap);
        _movementAxisYInterpolator = new FloatInterpolator(0, maxDelta: AxisSnap, epsilon: 0.1f);
        CharAnimator = GetComponentInChildren<Animator>(includeInactive: true);
        CharacterModel = CharAnimator.Exists() ? CharAnimator.Transform : Transform;
        _look = new CharacterLook(SceneObject, CharacterModel.SceneObject, _hidden);
        FindPlaces();
        if (!CharAnimator.Exists())
            return;

        ShootingLayerIndex = CharAnimator.GetLayerIndex("Shooting");
        ShootingAdditiveLayerIndex = CharAnimator.GetLayerIndex("ShootingAdditive");
        SpecialLayerIndex = CharAnimator.GetLayerIndex("Special");
        PassiveLayerIndex = CharAnimator.GetLayerIndex("Passive");
        VictoryLayerIndex = CharAnimator.GetLayerIndex("Victory");
        DeathLayerIndex = CharAnimator.GetLayerIndex("Death");
        LobbyLayerIndex = CharAnimator.GetLayerIndex("Lobby");
        if (!_uiEnabled && GetComponentInParent<PlayerRenderer>(includeInactive: true) is { } player)
            player.DestroyAllUI();
    }

    protected override void LateUpdate()
    {
        if (!IsUsable)
            return;

        // A model that was switched off has forgotten all of it.
        CharAnimator!.SetInteger(WeaponParam, CurrentWeaponIndex);
        CharAnimator.SetBool(ThrowsParam, Throws);
        CharAnimator.SetBool(IsAimingParam, _isRotationActive);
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
        var hand = FindBone(AnimalSkeleton.WeaponSocket);
        _hand = hand.Exists() ? hand : Transform;
        WeaponObj = new SceneObject("Weapons", _hand.SceneObject);
        _front = new SceneObject("Front", WeaponObj).Transform;
        var hat = FindBone(AnimalSkeleton.HatSocket);
        var top = hat.Exists() ? hat.Position - Transform.Position : Vector3.UnitY;
        DizzyStarsPosition = DizzyStarsPosition == Vector3.Zero ? top with { X = 0 } : DizzyStarsPosition;
        StickerUITransform = Anchor(StickerUITransform, top.Y + 2 * LabelDistance);
        PlayerUITransform = Anchor(PlayerUITransform, top.Y + LabelDistance);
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

    /// <summary>A joint of the model, or a place where things hang; none when the model lacks it.</summary>
    protected Transform? FindBone(string name) =>
        Array.Find(GetComponentsInChildren<Transform>(includeInactive: true), bone => bone.Name == name);

    private void UpdateRotation()
    {
        var follows = !_isRotationActive || ForceFollowPlayerRotation;
        _characterRotationInterpolator.UpdateValue(follows ? Transform.EulerAngles : _currentRotation);
        CharacterModel.Rotation = Engine.Rotation.FromEuler(_characterRotationInterpolator.CurrentValue);
        var turned = CharacterModel.EulerAngles.Y - Transform.EulerAngles.Y;
        if (_interpolateMovAxis)
            BlendAxis(follows, turned);
        else
            MovementAxis = IsMoving ? NearestAxis(turned < 0 ? turned + 360 : turned) : Vector2.Zero;

        KeepPace();
    }

    private void BlendAxis(bool follows, float turned)
    {
        var (sin, cos) = MathF.SinCos(turned * (MathF.PI / 180));
        _movementAxisInterpolator.UpdateValue(!follows ? new Vector2(-sin, cos) : IsMoving ? Vector2.UnitY : Vector2.Zero);
        _movementAxisYInterpolator.UpdateValue(IsMoving ? 1 : 0);
        if (follows || !IsMoving)
        {
            MovementAxis = new Vector2(0, _movementAxisYInterpolator.CurrentValue);
            return;
        }

        var axis = _movementAxisInterpolator.CurrentValue;
        MovementAxis = axis.Length() > 0.00001f ? Vector2.Normalize(axis) : Vector2.Zero;
    }

    private static Vector2 NearestAxis(float turned) => turned switch
    {
        >= 30 and <= 150 => -Vector2.UnitX,
        > 150 and < 210 => -Vector2.UnitY,
        >= 210 and <= 330 => Vector2.UnitX,
        _ => Vector2.UnitY,
    };

    /// <summary>Lets the legs go as fast as the ground passes below them.</summary>
    private void KeepPace()
    {
        var seconds = Runtime.Current.Time.Delta;
        if (seconds <= 0 || !IsUsable)
            return;

        var way = (Transform.Position - _lastPosition).ToVector2().Length();
        _lastPosition = Transform.Position;
        _speed.UpdateValue(MathF.Min(way / seconds, 2 * RunningSpeed));
        var pace = _speed.CurrentValue / RunningSpeed;
        CharAnimator!.SetFloat(MoveMultiplierParam, IsOnWater ? 0.6f + pace : Math.Clamp(pace, 0.8f, 2));
    }
}
