using Engine.Particles;

namespace Thicket.Views;

/// <summary>Fires an effect at targets again and again, to judge how it starts, flies and hits.</summary>
internal sealed partial class VFXArenaCaster : Behaviour
{
    [Field] public Transform Nozzle { get; private set; } = null!;

    /// <summary>What flies; a copy for each shot.</summary>
    [Field] public ParticleSystem Projectile { get; private set; } = null!;

    [Field] public ParticleSystem? Hit { get; private set; }

    /// <summary>What stays on the target after the hit.</summary>
    [Field] public ParticleSystem? Status { get; private set; }

    /// <summary>How high the projectile is, over the share of its way.</summary>
    [Field] public MinMaxCurve Height { get; private set; }

    /// <summary>Ways a second, over the share of the way.</summary>
    [Field] public MinMaxCurve Speed { get; private set; } = new(1);

    [Field] public float HeightMultiplier { get; private set; } = 1;
    [Field] public float SpeedMultiplier { get; private set; } = 1;

    /// <summary>Seconds for which a projectile that has hit is kept for its last particles.</summary>
    [Field] public float DestroyDelay { get; private set; } = 1;

    [Field] private Transform[] _targetList = [];
    [Field] private CastingType _castingType;

    /// <summary>Shows that a shot is coming.</summary>
    [Field] private ParticleSystem? _casting;

    /// <summary>Shows the shot.</summary>
    [Field] private ParticleSystem? _birth;

    [Field] private float _loopTime = 2;
    [Field] private float _castingInterval = 0.5f;

    private Routine? _cast;

    public void Cast()
    {
        _cast?.Stop();
        _cast = StartRoutine(_castingType switch
        {
            CastingType.Burst => Burst(),
            CastingType.Loop => Loop(),
            CastingType.PingPong => PingPong(),
            _ => FireAtRandom(),
        });
    }

    protected override void Start() => Cast();

    private IEnumerable<Wait> Burst()
    {
        while (true)
        {
            yield return Wait.Seconds(_loopTime);
            foreach (var target in _targetList)
                Fire(target);
        }
    }

    private IEnumerable<Wait> Loop()
    {
        while (true)
        {
            yield return Wait.Seconds(_loopTime);
            foreach (var target in _targetList)
            {
                Fire(target);
                yield return Wait.Seconds(_castingInterval);
            }
        }
    }

    /// <summary>Both ends are fired at twice in a row, each shot announced.</summary>
    private IEnumerable<Wait> PingPong()
    {
        while (true)
        {
            foreach (var target in _targetList.Concat(_targetList.Reverse()))
            {
                if (_casting.Exists())
                    _casting.Play();

                yield return Wait.Seconds(_castingInterval);
                Fire(target);
                yield return Wait.Seconds(MathF.Max(0, _loopTime - _castingInterval));
            }
        }
    }

    private IEnumerable<Wait> FireAtRandom()
    {
        while (true)
        {
            yield return Wait.Seconds(_castingInterval);
            Fire(_targetList[Random.Shared.Next(_targetList.Length)]);
        }
    }

    private void Fire(Transform target)
    {
        if (_birth.Exists())
            _birth.Play();
        if (_casting.Exists())
            _casting.Stop();

        new SceneObject("Projectile").AddComponent<VFXArenaProjectile>().StartProjectile(this, target);
    }
}
