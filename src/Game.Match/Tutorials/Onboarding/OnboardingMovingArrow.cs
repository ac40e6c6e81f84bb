using System.Numerics;
using Engine.Particles;
using Game.Match.Arena;
using Game.Match.Players;

namespace Game.Match.Tutorials;

/// <summary>Moving arrows along the path that a new player is to take. Those behind the player fade out.</summary>
/// <remarks>An arrow's age corresponds to its place on the path, so the opacity over its lifetime is the opacity along the path.</remarks>
public sealed partial class OnboardingMovingArrow : Behaviour, IOrnament
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>The smallest change of the player's progress, as a share of the path, that updates the arrows.</summary>
    private const float SmallestStep = 0.01f;

    [Field] private ParticleSystem _particle = null!;
    [Field] private Transform _startPosition = null!;
    [Field] private Transform _endPosition = null!;

    /// <summary>The share of the path after which arrows are fully visible.</summary>
    [Field] private float _startGradientTimeAlpha = 0.1f;

    /// <summary>The share of the path after which arrows fade out.</summary>
    [Field] private float _endGradientTimeAlpha = 0.9f;

    private float _shownProgress = float.NaN;

    protected override void Start() => Fade(0);

    protected override void Update()
    {
        if (MainPlayer == null || !MainPlayer.Behaviour.Exists())
            return;

        var progress = GetProgress(MainPlayer.Behaviour.Transform.Position);
        if (!(MathF.Abs(progress - _shownProgress) < SmallestStep))
            Fade(progress);
    }

    /// <summary>The share of the path that lies behind a place, at most up to where the arrows fade out.</summary>
    private float GetProgress(Vector3 place)
    {
        var way = _endPosition.Position - _startPosition.Position;
        var length = way.Length();
        var left = length > 0 ? MathF.Abs(Vector3.Dot(place - _endPosition.Position, way)) / (length * length) : 1;
        return Math.Clamp(1 - left, 0, _endGradientTimeAlpha);
    }

    private void Fade(float progress)
    {
        _shownProgress = progress;
        foreach (var arrows in _particle.GetComponentsInChildren<ParticleSystem>(includeInactive: true))
        {
            var color = arrows.ColorOverLifetime;
            color.Enabled = true;
            color.Color = new Gradient(
                color.Color.Gradient is { } before ? before.Colors : [new Gradient.ColorKey(0, Color.White)],
                [new(0, 0), new(progress, 0), new(Math.Min(_startGradientTimeAlpha + progress, _endGradientTimeAlpha), 1), new(_endGradientTimeAlpha, 1), new(1, 0)]);
        }
    }
}
