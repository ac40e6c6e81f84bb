using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Draws a trap: its jaws open, a faint circle shows its reach and fills while it closes, and the jaws snap shut on the victim.</summary>
public sealed partial class TrapRenderer : BaseRenderer
{
    private const float OpenDegrees = 8;
    private const float ClosedDegrees = 82;
    private const float SecondsToOpen = 1;
    private const float SecondsToSnap = 0.08f;

    /// <summary>The colours of a trap that lies in wait. Everybody who walks past it must notice them, without a warning.</summary>
    private static readonly Color QuietRim = new(1, 1, 1, 0.4f), QuietArea = new(1, 0.15f, 0.15f, 0.16f);

    private static readonly Color Threat = new(1, 0.2f, 0.2f, 0.9f);

    [Field] private Transform _lRotator = null!;
    [Field] private Transform _rRotator = null!;
    [Field] private GroundHint _hint = null!;
    [Field] private PooledParticleSystem _bite = null!;

    private Tween _jaws;
    private float _degrees;

    /// <summary>Whether the trap has bitten.</summary>
    public bool IsClosed { get; private set; }

    /// <param name="seconds">Seconds since the trap was laid.</param>
    public void Open(float seconds)
    {
        var share = Math.Clamp(seconds / SecondsToOpen, 0, 1);
        Turn(float.Lerp(ClosedDegrees, OpenDegrees, share));
        _jaws = Tween.Value(_degrees, OpenDegrees, SecondsToOpen * (1 - share), Turn).Ease(Ease.OutSine).For(this);
    }

    /// <param name="closing">The progress from 0 to 1 until the trap bites.</param>
    /// <param name="radius">The radius in world units within which it will bite.</param>
    public void ShowReach(float closing, float radius)
    {
        if (IsClosed)
            return;

        _hint.ShowCircle(Transform.Position, radius);
        if (closing > 0)
            _hint.Paint(Threat, closing, isHatched: true);
        else
            _hint.Paint(QuietRim, QuietArea, fill: 1);
    }

    /// <summary>Shows the bite at a place.</summary>
    public void Bite(Vector3 place)
    {
        IsClosed = true;
        _hint.Hide();
        Transform.Position = place;
        _bite.Play();
        _jaws.Kill();
        _jaws = Tween.Value(_degrees, ClosedDegrees, SecondsToSnap, Turn).Ease(Ease.InQuad).For(this);
    }

    protected override void Awake()
    {
        base.Awake();
        _hint.Hide();
    }

    private void Turn(float degrees)
    {
        _degrees = degrees;
        _lRotator.LocalRotation = Rotation.FromEuler(0, 180, degrees);
        _rRotator.LocalRotation = Rotation.FromEuler(0, 0, degrees);
    }
}
