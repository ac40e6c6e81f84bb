using System.Numerics;
using Engine.Particles;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Draws burning ground, whose flames end at walls.</summary>
public sealed partial class BombFireAreaRenderer : BaseRenderer
{
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const int Resolution = 32;
    private const int Rays = 72;

    private static readonly int OcclusionTexture = ShaderProperty.ToId("_OcclusionTexture");
    private static readonly int OcclusionMetadata = ShaderProperty.ToId("_OcclusionMetadata");

    /// <summary>The fire, drawn for a radius of one world unit.</summary>
    [Field] private ParticleSystem _rootParticle = null!;

    /// <summary>The factor by which the fire is drawn larger than the area in which it burns players.</summary>
    [Field] private float _visualEffectRadius = 1.2f;

    [Field] private SoundEvent _sound;

    private readonly MaterialPropertyBlock _values = new();
    private readonly float[] _reach = new float[Rays];
    private Texture2D? _texture;
    private uint _soundId;

    public void Setup(float radius, int collisionMask)
    {
        _rootParticle.Transform.LocalScale = new Vector3(radius);
        foreach (var system in _rootParticle.GetComponentsInChildren<ParticleSystem>(includeInactive: true))
            system.Emission.RateOverTimeMultiplier *= radius;

        Occlude(radius * _visualEffectRadius, collisionMask);
        _rootParticle.Play();
        _soundId = _sound.Play(SceneObject);
    }

    /// <summary>Stops the fire. The last flames burn down.</summary>
    public void Stop()
    {
        _rootParticle.Stop();
        SoundEvent.Stop(_soundId);
    }

    protected override void OnDestroy()
    {
        SoundEvent.Stop(_soundId);
        if (_texture.Exists())
            _texture.DestroyNow();

        base.OnDestroy();
    }

    private void Occlude(float radius, int collisionMask)
    {
        if (!Look(radius, collisionMask))
            return;

        _texture = new Texture2D(Resolution, Resolution, TextureFormat.Single8) { Name = "Fire area" };
        for (var i = 0; i < Resolution * Resolution; i++)
        {
            // The texture is rotated by 180 degrees, as particle effects expect.
            var way = new Vector2(Resolution / 2 - i % Resolution, Resolution / 2 - i / Resolution);
            _texture.Pixels[i] = (byte)(255 * _reach[RayTowards(way)] / radius);
        }

        _texture.Changed();
        _values.SetTexture(OcclusionTexture, _texture);
        _values.SetVector(OcclusionMetadata, new Vector4(Transform.Position.X, Transform.Position.Z, 1 / radius, 0));
        foreach (var renderer in _rootParticle.GetComponentsInChildren<ParticleSystemRenderer>(includeInactive: true))
            renderer.SetPropertyBlock(_values);
    }

    /// <summary>Measures how far flames reach in all directions; false when no obstacle stops them.</summary>
    private bool Look(float radius, int collisionMask)
    {
        var isStopped = false;
        for (var i = 0; i < Rays; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Rays);
            var isHit = Physics.Raycast(Transform.Position, new Vector3(cos, 0, sin), out var hit, radius, collisionMask);
            _reach[i] = isHit ? hit.Distance : radius;
            isStopped |= isHit;
        }

        return isStopped;
    }

    private static int RayTowards(Vector2 way) => (int)MathF.Round(MathF.Atan2(way.Y, way.X) / MathF.Tau * Rays + Rays) % Rays;
}
