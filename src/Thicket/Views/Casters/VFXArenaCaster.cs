using Engine.Particles;

namespace Thicket.Views;

/// <summary>Fires an effect at targets repeatedly, to judge its start, flight and hit.</summary>
internal sealed partial class VFXArenaCaster : Behaviour
{
    [Field] public Transform Nozzle { get; private set; } = null!;

    /// <summary>The template of the projectile, copied for each shot.</summary>
    [Field] public ParticleSystem Projectile { get; private set; } = null!;

    [Field] public ParticleSystem? Hit { get; private set; }

    /// <summary>An effect that stays on the target after the hit.</summary>
    [Field] public ParticleSystem? Status { get; private set; }

    /// <summary>The height of the projectile, over the covered share of its way.</summary>
    [Field] public MinMaxCurve Height { get; private set; }

    /// <summary>Speed in ways per second, over the covered share of the way.</summary>
    [Field] public MinMaxCurve Speed { get; private set; } = new(1);

    [Field] public float HeightMultiplier { get; private set; } = 1;
    [Field] public float SpeedMultiplier { get; private set; } = 1;

    /// <summary>Seconds before a projectile is removed after its hit, so that its last particles fade out.</summary>
    [Field] public float DestroyDelay { get; private set; } = 1;

    [Field] private Transform[] _targetList = [];
    [Field] private CastingType _castingType;

    /// <summary>Announces a shot.</summary>
    [Field] private ParticleSystem? _casting;

    /// <summary>Plays when the shot leaves.</summary>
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

    /// <summary>Fires at the targets to and fro, at the last one twice in a row. Each shot is announced.</summary>
    private IEnumerable<Wait> PingPong()
    {
        while (true)
        {
            foreach (var target in _targetList.Concat(_targetList.Skip(1).Reverse()))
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
