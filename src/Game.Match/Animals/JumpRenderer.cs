using System.Numerics;
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Lifts an animal's model over obstacles while its player runs through them.</summary>
/// <remarks>The animal's own renderer forwards the calls for its passive skill to this component.</remarks>
public sealed partial class JumpRenderer : Behaviour
{
    private const float SecondsToSettle = 0.15f;
    private const float SecondsToLand = 0.25f;
    private const float ArrivalDistance = 1;
    private const float ShortJump = 2;
    private const float LongJump = 5;
    private const float TrailSpeed = 2;

    [Field] private ObjectEvent _onPassiveAnticipation = new();
    [Field] private ObjectEvent _onPassiveJump = new();
    [Field] private ObjectEvent _onPassiveLanded = new();

    /// <summary>Height along the way, as a share of the peak.</summary>
    [Field] private AnimationCurve _jumpCurvePassive = AnimationCurve.Parse("0:0 0.5:1:flat 1:0", null);

    [Field] private float _minHeight = 3;
    [Field] private float _maxHeight = 5;

    /// <summary>Trail that follows the animal through the air.</summary>
    [Field] private PooledParticleSystem? _jumpTrail;

    [Field] private Vector3 _jumpTrailOffset;

    private CharacterRenderer _characterRenderer = null!;
    private Routine _jumpRoutine;
    private bool _onPassive;
    private bool _passiveJumpStarted;

    /// <summary>Announces a jump. A negative range cancels it.</summary>
    public void ShowPassiveAnim(SpecialProperties properties)
    {
        if (!_onPassive)
        {
            _onPassive = true;
            _onPassiveAnticipation.Invoke();
        }
        else if (properties.Range < 0)
            _onPassive = false;
    }

    /// <summary>Starts the announced jump, or lands.</summary>
    public void EndPassiveAnim(SpecialProperties properties)
    {
        if (_onPassive && !_passiveJumpStarted)
        {
            _passiveJumpStarted = true;
            _onPassiveJump.Invoke();
            var way = new Vector3(properties.MoveDir.X, 0, properties.MoveDir.Y) * properties.Range;
            _jumpRoutine = _characterRenderer.StartRoutine(Jump(Flat(Transform.Position), Flat(Transform.Position + way)));
        }
        else
        {
            _jumpRoutine.Stop();
            _jumpTrail.End();
            _characterRenderer.StartRoutine(Land());
        }

        _onPassive = false;
    }

    /// <summary>Puts the animal on the ground at once.</summary>
    public void Ground()
    {
        _jumpRoutine.Stop();
        _jumpTrail.End();
        (_onPassive, _passiveJumpStarted) = (false, false);
        SetHeight(0);
    }

    protected override void Awake() => _characterRenderer = GetComponent<CharacterRenderer>()!;

    /// <summary>Returns the peak height for a jump of this length.</summary>
    internal float PeakOf(float length) =>
        _minHeight + Math.Clamp((length - ShortJump) / (LongJump - ShortJump), 0, 1) * (_maxHeight - _minHeight);

    private IEnumerable<Wait> Jump(Vector3 origin, Vector3 target)
    {
        var length = Vector3.Distance(origin, target);
        var peak = PeakOf(length);
        if (_jumpTrail.Exists())
        {
            _jumpTrail.Transform.Position = origin;
            _jumpTrail.Play();
        }

        while (Vector3.Distance(Flat(Transform.Position), target) > ArrivalDistance)
        {
            var progress = Vector3.Distance(origin, Flat(Transform.Position)) / length;
            SetHeight(_jumpCurvePassive.Evaluate(progress) * peak);
            if (_jumpTrail.Exists())
            {
                var trail = _jumpTrail.Transform;
                trail.Position = Vector3.Lerp(trail.Position, _characterRenderer.CharacterModel.Position + _jumpTrailOffset, Math.Clamp(TrailSpeed * Runtime.Current.Time.Delta, 0, 1));
            }

            yield return Wait.EndOfFrame;
        }
    }

    private IEnumerable<Wait> Land()
    {
        yield return Wait.Seconds(SecondsToSettle);
        _characterRenderer.CharacterModel.TweenLocalMove(Vector3.Zero, SecondsToSettle);
        yield return Wait.Seconds(SecondsToLand - SecondsToSettle);
        _onPassiveLanded.Invoke();
        _passiveJumpStarted = false;
    }

    /// <summary>Moves only the model, because the animal's own object follows its player.</summary>
    private void SetHeight(float height) => _characterRenderer.CharacterModel.LocalPosition = new Vector3(0, height, 0);

    private static Vector3 Flat(Vector3 position) => position with { Y = 0 };
}
