using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Adapts the duration of an effect to what it accompanies.</summary>
public sealed partial class DurationController : Component
{
    [Field] private float _newLifetime = 1;
    [Field] private float _newDuration = 1;

    /// <summary>Systems whose particles live for the given time, and systems that emit for the given time.</summary>
    [Field] private List<ParticleSystem> _lifetimeParticles = [];
    [Field] private List<ParticleSystem> _durationParticles = [];

    /// <summary>Sets new times. Stops the effect first, because its duration can only change while it does not play.</summary>
    public void SetDuration(float duration, float lifetime)
    {
        (_newDuration, _newLifetime) = (duration, lifetime);
        foreach (var system in _lifetimeParticles.Concat(_durationParticles))
            system.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);

        Apply();
    }

    protected override void Awake() => Apply();

    private void Apply()
    {
        foreach (var system in _lifetimeParticles)
            system.Main.StartLifetime = _newLifetime;

        foreach (var system in _durationParticles)
            system.Main.Duration = _newDuration * system.Main.SimulationSpeed;
    }
}
