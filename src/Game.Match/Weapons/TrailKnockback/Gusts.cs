using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shows the gusts along the path of an attack that pushes players aside.</summary>
[Reusable]
internal sealed partial class Gusts
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private readonly List<PooledParticleSystem> _made = [];
    private TrailKnockbackData? _data;
    private float _farthest;
    private int _count;

    /// <summary>Resets the gusts for another attack.</summary>
    /// <param name="data">The settings of the knock-back; null for an attack without one.</param>
    /// <param name="range">The range of the attack in world units.</param>
    public void Restart(TrailKnockbackData? data, float range = 0) =>
        (_data, _farthest, _count) = (data, data.Exists() ? range * data.EndTravelledPercentage : 0, 0);

    public void Follow(Vector2 origin, Vector3 place)
    {
        if (!_data.Exists())
            return;

        var way = place.ToVector2() - origin;
        var next = _data.InitialDistance + _count * _data.DistanceBetweenEffect;
        if (way.Length() >= next && way.Length() <= _farthest)
            Blow((origin + Vector2.Normalize(way) * next).ToVector3(), way.ToVector3());
    }

    /// <summary>Starts a gust at the present position of the attack. It stays there while the attack goes on.</summary>
    public void Blow(Vector3 place, Vector3 direction)
    {
        if (_count == _made.Count)
        {
            var gust = new SceneObject("Gust").AddComponent<PooledParticleSystem>();
            gust.Template = Assets.Load<ParticleSystem>("SpearTrailKnockbackParticle");
            _made.Add(gust);
        }

        _made[_count++].Play(place with { Y = 0 }, Rotation.Yaw(Rotation.YawOf(direction)));
    }

    public void Destroy()
    {
        foreach (var gust in _made)
        {
            if (gust.Exists())
                gust.SceneObject.Destroy();
        }
    }
}
