/*
 * Fades arrows out when a player who is no bot enters the trigger, and back in on exit. The
 * trigger callbacks only record a start and a target opacity; Update then moves the opacity frame
 * by frame and applies it to the whole particle hierarchy until the configured duration has
 * passed.
 */
using Engine.Particles;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Players;

namespace Game.Match.Tutorials;

/// <summary>An area of the arena in which the player needs no arrows. They reappear when the player leaves it.</summary>
public sealed partial class OnboardingMovingArrowActivator : Behaviour, ITriggerListener, IOrnament
{
    [Dependency] private partial TutorialAnimationConfig Timing { get; }

    [Field] private ParticleSystem _arrowParticle = null!;

    private Particle[] _particlesEmitted = [];
    /// <summary>
    /// The target of the fade; negative until the first crossing, which keeps Update idle.
    /// </summary>
    private float _opacity = -1;
    private float _fromOpacity;
    private float _changeOpacityCount;

    private float Duration => Timing.DurationToChangeOnboardingMovingArrowOpacity;

    public void OnTriggerEnter(Collider other) => FadeFor(other, 0);

    public void OnTriggerExit(Collider other) => FadeFor(other, 1);

    protected override void Update()
    {
        if (_opacity < 0 || _changeOpacityCount >= Duration)
            return;

        _changeOpacityCount += Runtime.Current.Time.Delta;
        // The clamp makes the last step land exactly on the target, even when a long frame
        // overshoots the duration.
        SetOpacity(float.Lerp(_fromOpacity, _opacity, Math.Clamp(_changeOpacityCount / Duration, 0, 1)));
    }

    private void FadeFor(Collider other, float opacity)
    {
        // Starting from the current opacity avoids a jump: leaving when it is 0.4 fades from 0.4
        // to 1.
        if (other.Exists() && other.GetComponent<PlayerController>() is { IsBot: false })
            (_opacity, _fromOpacity, _changeOpacityCount) = (opacity, _arrowParticle.Main.StartColor.Color.A, 0);
    }

    /// <summary>Sets the opacity of new arrows and of those that are visible already.</summary>
    private void SetOpacity(float opacity)
    {
        foreach (var arrows in _arrowParticle.GetComponentsInChildren<ParticleSystem>(includeInactive: true))
        {
            var color = arrows.Main.StartColor.Color with { A = opacity };
            arrows.Main.StartColor = color;
            // One buffer serves all the systems, so it only ever grows.
            if (_particlesEmitted.Length < arrows.Main.MaxParticles)
                _particlesEmitted = new Particle[arrows.Main.MaxParticles];

            var shown = _particlesEmitted.AsSpan(0, arrows.GetParticles(_particlesEmitted));
            foreach (ref var arrow in shown)
                arrow.StartColor = (Color32)color;

            arrows.SetParticles(shown);
        }
    }
}
