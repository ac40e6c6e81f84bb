using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Lets an effect last as long as what it shows.</summary>
public sealed partial class DurationController : Component
{
    [Field] private float _newLifetime = 1;
    [Field] private float _newDuration = 1;

    /// <summary>Those whose particles last that long, and those that emit for that long.</summary>
    [Field] private List<ParticleSystem> _lifetimeParticles = [];
    [Field] private List<ParticleSystem> _durationParticles = [];

    /// <summary>Stops the effect, whose length can only change while it rests.</summary>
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
