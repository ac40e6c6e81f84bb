using System.Numerics;
using Engine.Particles;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Shakes an object of the arena when an attack hits it or, for objects that let attacks pass, flies through it.</summary>
/// <remarks>Purely visual, so each client decides on its own.</remarks>
public sealed partial class ArenaInteractableController : Behaviour, IHit, IDodge, IDodgeable, IOrnament
{
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const int MostThings = 24;

    /// <summary>Lean in degrees at a strength of 1.</summary>
    private const float DegreesPerStrength = 100;

    /// <summary>Minimum time between two reactions in seconds; below 0 for a single reaction.</summary>
    [Field] private float _repeatDelay = -1;

    /// <summary>Strength of the shaking; 0 for none.</summary>
    [Field] private float _shakeStrength;

    [Field] private float _shakeDuration = 0.2f;
    [Field] private int _shakeVibrato = 1;
    [Field] private float _shakeRandomness = 90;

    [Field] private ParticleSystem? _particles;

    /// <summary>Object to hide after the first reaction.</summary>
    [Field] private SceneObject? _disableObject;

    private PooledParticleSystem? _effect;
    private int _lastTriggerTick = -1;

    /// <summary>Lets the objects of the arena around a place shake and sound, for clients of attacks whose hits only the server knows.</summary>
    public static void TriggerAround(Vector3 place, float radius)
    {
        Span<Collider> found = new Collider[MostThings];
        foreach (var thing in found[..Physics.OverlapSphere(place, radius, found, GameplayHelper.ObstacleHitMask)])
        {
            foreach (var struck in thing.GetComponents<IHit>())
            {
                if (struck is IOrnament)
                    struck.OnReceiveHit(default);
            }
        }
    }

    /// <summary>Objects that let attacks pass lie on a layer of their own.</summary>
    public bool CanDodge() => (1 << SceneObject.Layer & GameplayHelper.DodgeMask) != 0;

    public void OnDodge() => TriggerAnimation();

    public void OnReceiveHit(HitData hit) => TriggerAnimation();

    public void TriggerAnimation()
    {
        if (!GameCore.IsClient
            || (_lastTriggerTick > 0 && (_repeatDelay < 0 || _repeatDelay * GameConstants.TicksPerSecond > GameCore.Tick - _lastTriggerTick)))
            return;

        _lastTriggerTick = GameCore.Tick;
        if (_particles.Exists())
            Burst(_particles);
        if (_shakeStrength != 0)
            Shake();
        if (_disableObject.Exists())
            _disableObject.SetActive(false);
    }

    private void Burst(ParticleSystem particles)
    {
        if (!_effect.Exists())
        {
            _effect = new SceneObject("Struck", SceneObject).AddComponent<PooledParticleSystem>();
            _effect.Template = particles;
        }

        _effect.Play();
    }

    /// <summary>Shakes only the visible parts. The collider stays in place.</summary>
    private void Shake()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var part = Transform.GetChild(i);
            if (Tween.Any(part))
                continue;

            part.ShakeAngles(new Vector3(_shakeStrength * DegreesPerStrength), _shakeDuration, _shakeVibrato, _shakeRandomness);
            part.ShakeScale(new Vector3(_shakeStrength), _shakeDuration, _shakeVibrato, _shakeRandomness);
        }
    }
}
