using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Draws a trap: it lies open, a circle fills while it closes, and its jaws snap shut on the victim.</summary>
public sealed partial class TrapRenderer : BaseRenderer
{
    private const float OpenDegrees = 8;
    private const float ClosedDegrees = 82;
    private const float SecondsToSnap = 0.08f;
    private static readonly Color Threat = new(1, 0.2f, 0.2f, 0.9f);

    [Field] private Transform _lRotator = null!;
    [Field] private Transform _rRotator = null!;
    [Field] private GroundHint _hint = null!;
    [Field] private PooledParticleSystem _bite = null!;

    private float _snap;
    private bool _isClosing;

    /// <param name="share">The progress from 0 to 1 until the trap bites.</param>
    /// <param name="radius">The radius in world units within which it will bite.</param>
    public void ShowClosing(float share, float radius)
    {
        if (share <= 0 || _isClosing)
            return;

        _hint.ShowCircle(Transform.Position, radius);
        _hint.Paint(Threat, share, isHatched: true);
    }

    /// <summary>Shows the bite at a place.</summary>
    public void Bite(Vector3 place)
    {
        if (_isClosing)
            return;

        _isClosing = true;
        _hint.Hide();
        Transform.Position = place;
        _bite.Play();
    }

    protected override void Awake()
    {
        base.Awake();
        _hint.Hide();
        Turn(OpenDegrees);
    }

    protected override void LateUpdate()
    {
        if (!_isClosing || _snap == 1)
            return;

        _snap = MathF.Min(_snap + Runtime.Current.Time.Delta / SecondsToSnap, 1);
        Turn(OpenDegrees + (ClosedDegrees - OpenDegrees) * _snap * _snap);
    }

    private void Turn(float degrees)
    {
        _lRotator.LocalRotation = Rotation.FromEuler(0, 180, degrees);
        _rRotator.LocalRotation = Rotation.FromEuler(0, 0, degrees);
    }
}
