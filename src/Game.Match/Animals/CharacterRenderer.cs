using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;
using Game.Match.Arena;
using Game.Match.WorldHud;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;

namespace Game.Match.Animals;

/// <summary>The visible animal of a character. It glides after its object, which the match moves in ticks, and runs, swims and aims as it goes.</summary>
public sealed partial class CharacterRenderer : Behaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Farther than this it does not run after its object but appears beside it.</summary>
    private const float LongestGlide = 2;

    /// <summary>The speed at which the running clip's feet do not slip.</summary>
    private const float RunningSpeed = 4.2f;

    /// <summary>On its side.</summary>
    private const float FallenRoll = 84;

    /// <summary>Who lies has the middle where the feet were.</summary>
    private const float HalfLength = 0.6f;

    private const float FallenHeight = 0.35f;
    private const float LabelHeight = 1.95f;
    private const float SwimmingDepth = 0.42f;
    private const float SpinSpeed = 1200;
    private const float FlashOpacity = 0.8f;
    private const float SecondsOfFlash = 0.27f;

    private static readonly int Horizontal = Animator.HashOf("Horizontal");
    private static readonly int Vertical = Animator.HashOf("Vertical");
    private static readonly int MoveMultiplier = Animator.HashOf("MoveMultiplier");
    private static readonly int Weapon = Animator.HashOf("Weapon");
    private static readonly int Swim = Animator.HashOf("Swim");
    private static readonly int Move = Animator.HashOf("Move");
    private static readonly int Shooting = Animator.HashOf("FirstWeapon");
    private static readonly int Throwing = Animator.HashOf("ThirdWeapon");
    private static readonly int HitReaction = Animator.HashOf("Hit");
    private static readonly int SpecialStart = Animator.HashOf("SpecialStart");
    private static readonly int SpecialComplexity = Animator.HashOf("SpecialComplexity");

    private static readonly TweenProperty<CharacterRenderer> OffsetProperty = new(
        static animal => new Vector4(animal.Offset, 0),
        static (animal, value) => animal.Offset = value.AsVector3());

    private Animator _animator = null!;
    private CharacterSteps _steps = null!;
    private FoliageWalker _walker = null!;
    private SceneObject? _ownCircle;
    private PlayerUIRenderer? _label;
    private Vector3Interpolator _position;
    private AngleInterpolator _yaw;
    private FloatInterpolator _depth;
    private FloatInterpolator _fall;
    private Vector2 _velocity;
    private Vector2 _velocityChange;
    private Vector2? _aim;
    private CharacterConcealment _concealment = null!;
    private bool _isSwimming;
    private float _spin;
    private float _flash;

    /// <summary>The animal itself, a child that is ahead of or behind the character by a little.</summary>
    public Transform Body => _animator.Transform;

    /// <summary>How far the animal is away from its character, as in a leap that nobody else takes part in.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>What is written above the animal is to be seen.</summary>
    public bool IsLabelVisible
    {
        get => _label.Exists() && _label.SceneObject.ActiveSelf;
        set
        {
            if (_label.Exists())
                _label.SceneObject.SetActive(value);
        }
    }

    /// <summary>What lies here is held, and points ahead along Z. Say so with <see cref="OnHeld"/>.</summary>
    public Transform Hand { get; private set; } = null!;

    /// <summary>Whirls the animal round once.</summary>
    public void Spin() => _spin = 360;

    /// <summary>What the animal holds leaves its hand when it shoots.</summary>
    public bool Throws { get; set; }

    /// <summary>Marks the animal that the player of this program plays.</summary>
    public bool IsOwn
    {
        get => _walker.IsOwn;
        set
        {
            _walker.IsOwn = value;
            if (value && !_ownCircle.Exists() && Assets.Load<SceneObject>("OwnCircle") is { } circle)
                _ownCircle = circle.Instantiate(Body.SceneObject);
            if (_ownCircle.Exists())
                _ownCircle.SetActive(value);
            if (_label.Exists())
                _label.SetPlayerColors(value);
        }
    }

    /// <summary>Gives a character its animal; none when there is no such model.</summary>
    public static CharacterRenderer? Attach(SceneObject character, string model)
    {
        if (Assets.Load<Model>(model) is not { } animal)
        {
            Log.Error($"There is no model \"{model}\".");
            return null;
        }

        var renderer = character.AddComponent<CharacterRenderer>();
        renderer.Show(animal);
        return renderer;
    }

    /// <summary>Turns the animal's weapon towards a direction of the ground; none lets it hang.</summary>
    public void Aim(Vector2? direction)
    {
        _aim = direction is { } aimed && aimed != Vector2.Zero ? Vector2.Normalize(aimed) : null;
        _animator.SetInteger(Weapon, _aim == null ? 0 : 1);
    }

    public void Shoot() => _animator.Play(Throws ? Throwing : Shooting);

    /// <summary>The animal flinches and lights up.</summary>
    public void Hit()
    {
        _animator.Play(HitReaction);
        _flash = 1;
    }

    /// <summary>Lays the animal on its side, or lets it stand up.</summary>
    public bool IsDown { get; set; }

    /// <summary>How high above the ground the animal is.</summary>
    public float Altitude { get; set; }

    /// <summary>Shows one of the movements that specials are made of: 0 bites, 1 throws, 2 leaps.</summary>
    public void UseSpecial(int movement)
    {
        _animator.SetFloat(SpecialComplexity, movement);
        _animator.Play(SpecialStart);
    }

    /// <summary>Shows the animal and what is written above it, or hides both.</summary>
    public void SetVisible(bool visible)
    {
        Body.SceneObject.SetActive(visible);
        IsLabelVisible = visible;
    }

    /// <summary>Writes a name above the animal.</summary>
    public void SetName(string name)
    {
        if (!_label.Exists() && Runtime.Current.Scenes.FindTagged(GameplayWorldHUD.ObjectTag).Exists())
        {
            _label = Assets.Load<SceneObject>("PlayerUI")!.Instantiate().GetComponent<PlayerUIRenderer>()!;
            _label.SetPlayerColors(IsOwn);
            _label.SetHealthVisible(false);
        }

        if (_label.Exists())
            _label.SetPlayerName(name);
    }

    /// <summary>Shows the health below the name.</summary>
    public void SetHealth(float health, float maxHealth)
    {
        if (!_label.Exists())
            return;

        _label.SetHealthVisible(true);
        _label.SetHealth(health, maxHealth);
    }

    /// <summary>Fades the animal, at 0 with everything that would give it away.</summary>
    public void SetOpacity(float opacity)
    {
        _concealment.SetOpacity(opacity);
        _walker.Enabled = _steps.Enabled = opacity > 0;
        if (_label.Exists())
            _label.SetOpacity(opacity > 0 ? 1 : 0);
    }

    public Tween TweenOffset(Vector3 to, float duration) => Tween.To(this, OffsetProperty, new Vector4(to, 0), duration);

    /// <summary>The animal holds something else; that is as see-through as itself.</summary>
    public void OnHeld() => _concealment.Refresh();

    /// <summary>Stands where the character stands now, without running there.</summary>
    public void Snap()
    {
        _position = new Vector3Interpolator(Transform.Position, LongestGlide);
        _yaw = new AngleInterpolator(Rotation.YawOf(Transform.Forward));
        _velocity = _velocityChange = Vector2.Zero;
    }

    protected override void LateUpdate()
    {
        var seconds = Runtime.Current.Time.Delta;
        if (seconds <= 0)
            return;

        var before = _position.CurrentValue;
        _position.UpdateValue(Transform.Position);
        var moved = (_position.CurrentValue - before).ToVector2() / seconds;
        if (moved.Length() > RunningSpeed * 6)
            moved = Vector2.Zero;

        _velocity = Damping.Step(_velocity, moved, ref _velocityChange, seconds);
        _yaw.UpdateValue(Rotation.YawOf(_aim is { } aim ? aim.ToVector3() : Transform.Forward));
        var isInWater = ArenaRoot.FloorAt(_position.CurrentValue.ToVector2()).IsWater();
        if (isInWater != _isSwimming)
        {
            _isSwimming = isInWater;
            _animator.CrossFade(isInWater ? Swim : Move, 0.2f, layer: 0);
        }

        _depth.UpdateValue(isInWater ? -SwimmingDepth : 0);
        _fall.UpdateValue(IsDown ? FallenRoll : 0);
        _spin = MathF.Max(_spin - SpinSpeed * seconds, 0);
        var height = Altitude + _depth.CurrentValue + FallenHeight * _fall.CurrentValue / FallenRoll;
        var rotation = Rotation.FromEuler(0, _yaw.CurrentValue + _spin, _fall.CurrentValue);
        var lean = Vector3.Transform(Vector3.UnitY, rotation) * -HalfLength;
        Body.SetPose(_position.CurrentValue + Offset + lean with { Y = height }, rotation);
        FadeFlash(seconds);
        Animate();
        if (_steps.Enabled)
            _steps.Follow(_position.CurrentValue, _velocity.Length());

        if (_label.Exists())
            _label.SetWorldToScreenPosition(_position.CurrentValue + new Vector3(0, Altitude + LabelHeight, 0));
    }

    protected override void OnDestroy()
    {
        if (_label.Exists())
            _label.SceneObject.Destroy();

        base.OnDestroy();
    }

    private void FadeFlash(float seconds)
    {
        if (_flash == 0)
            return;

        _concealment.Tint(new Color(1, 1, 1, FlashOpacity * _flash * _flash));
        _flash = _flash > 0.01f ? MathF.Max(_flash - seconds / SecondsOfFlash, 0.005f) : 0;
    }

    private void Animate()
    {
        var speed = _velocity.Length();
        var ahead = Vector3.Transform(_velocity.ToVector3(), Quaternion.Conjugate(Body.Rotation)).ToVector2();
        var share = ahead / MathF.Max(speed, RunningSpeed * 0.8f);
        _animator.SetFloat(Horizontal, share.X);
        _animator.SetFloat(Vertical, share.Y);
        _animator.SetFloat(MoveMultiplier, _isSwimming ? 0.6f + speed / RunningSpeed : Math.Clamp(speed / RunningSpeed, 0.8f, 2));
    }

    private void Show(Model animal)
    {
        _animator = animal.Create(SceneObject).AddComponent<Animator>();
        _animator.Controller = AnimalMoves.Of(animal);
        Hand = Body.GetComponentsInChildren<Transform>(includeInactive: true).FirstOrDefault(static bone => bone.Name == AnimalSkeleton.WeaponSocket, Body);
        _concealment = new CharacterConcealment(Body.SceneObject);
        _walker = Body.SceneObject.AddComponent<FoliageWalker>();
        _steps = Body.SceneObject.AddComponent<CharacterSteps>();
        _depth = new FloatInterpolator(0);
        Snap();
    }
}
