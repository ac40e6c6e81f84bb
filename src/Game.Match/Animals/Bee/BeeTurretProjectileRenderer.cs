using Game.Match.Effects;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Shows a wax projectile, which bursts at the end of its flight.</summary>
public sealed partial class BeeTurretProjectileRenderer : BaseRenderer
{
    private const float SecondsOfBurst = 0.6f;

    [Field] private SceneObject _body = null!;
    [Field] private PooledParticleSystem _burst = null!;

    private BeeTurretProjectileController? _projectile;
    private float _ticks;

    public void Setup(BeeTurretProjectileController projectile, int ticks) => (_projectile, _ticks) = (projectile, ticks);

    /// <summary>Plays the burst. The renderer outlives the projectile for that time.</summary>
    public void Burst()
    {
        _projectile = null;
        Transform.SetParent(null);
        _body.SetActive(false);
        _burst.Play();
        Tween.After(SecondsOfBurst, SceneObject.Destroy).For(Transform);
    }

    protected override void LateUpdate()
    {
        if (!_projectile.Exists())
            return;

        _ticks += Runtime.Current.Time.Delta * GameConstants.TicksPerSecond;
        Transform.Position = _projectile.GetPosition(_ticks);
    }
}
