using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>
/// Shows the zone: darkens the ground outside, sets fire to the visible
/// part of the edge, and draws arrows that lead the player out of the fire.
/// </summary>
public sealed partial class RedZoneRenderer : BaseRenderer
{
    private const float FadeSeconds = 0.3f;

    /// <summary>Length of the arrows' path from the player, in world units.</summary>
    private const float LengthOfWay = 9;

    /// <summary>Parameters for the height map: texture units per world unit, height of a white pixel, and minimum height that carries fire.</summary>
    private static readonly Vector4 Displacement = new(0.0025f, 16, 1, 0);

    [Dependency] private partial RenderSystem Rendering { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial WayToSafety Way { get; }
    [Dependency] private partial SightLine Sight { get; }

    [Field] private float _initialRadius = 400;

    /// <summary>Opacity of the cover on the ground outside, by the zone's radius.</summary>
    [Field] private AnimationCurve _redZoneTransparency = AnimationCurve.EaseInOut(10, 0.3f, 100, 0.5f);

    /// <summary>Emission rate of particles, by the zone's radius.</summary>
    [Field] private AnimationCurve _emission = AnimationCurve.EaseInOut(0, 2, 100, 4);

    /// <summary>Size of the particles, by the zone's radius.</summary>
    [Field] private AnimationCurve _height = AnimationCurve.EaseInOut(0, 8, 100, 5);

    /// <summary>Burning part of the edge in degrees, by the zone's radius.</summary>
    [Field] private AnimationCurve _arc = AnimationCurve.EaseInOut(10, 360, 100, 5);

    /// <summary>Offset of the fire from the edge, in world units.</summary>
    [Field] private float _positionOffset = -1;

    /// <summary>Width of the haze relative to the visible part.</summary>
    [Field] private float _externalArcSizeMultiplier = 1.3f;

    /// <summary>Flames on the ground, which move with the edge.</summary>
    [Field] private ParticleSystemOptions _fireGround = new();

    [Field] private ParticleSystemOptions _glowGround = new();
    [Field] private ParticleSystemOptions _sparks = new();

    /// <summary>Haze that fills the area outside.</summary>
    [Field] private ParticleSystemOptions _externalArea = new();

    /// <summary>Flames, glow and sparks on top of trees, rocks and roofs.</summary>
    [Field] private ParticleSystemOptions _fireElevated = new();

    [Field] private ParticleSystemOptions _glowElevated = new();
    [Field] private ParticleSystemOptions _externalAreaElevated = new();

    private readonly Vector3[] _corners = new Vector3[4];
    private ParticleSystemOptions[] _ring = [];
    private ParticleSystemOptions[] _haze = [];
    private ParticleSystemOptions[] _elevated = [];
    private MaterialPropertyBlock? _elevatedLook;
    private Particle[] _particlePool = [];
    private Vector3 _focus;
    private float _radius;
    private float _elevatedOpacity = 1;
    private float _elevatedTarget = 1;

    public void ShowElevatedParticles() => _elevatedTarget = 1;

    public void HideElevatedParticles() => _elevatedTarget = 0;

    public void SetupRedZone()
    {
        var quality = Rendering.Settings.Quality;
        ParticleSystemOptions[] plain = quality == GraphicsQuality.Low ? [] : [_glowGround, _sparks, _externalArea];
        _elevated = quality == GraphicsQuality.High ? [_fireElevated, _glowElevated, _externalAreaElevated] : [];
        _ring = Present([_fireGround, .. plain, .. _elevated]);
        _elevated = Present(_elevated);
        _haze = [.. _ring.Where(shown => shown == _externalArea || shown == _externalAreaElevated)];
        _particlePool = new Particle[_ring.Max(static shown => shown.System!.Main.MaxParticles)];
        _radius = _initialRadius;
        DressElevated();
        UpdateRedZone(_initialRadius, Transform.Position);
        foreach (var shown in _ring)
            shown.System!.Play(withChildren: true);
    }

    /// <summary>Updates the zone's edge. Called every frame.</summary>
    public void UpdateRedZone(float safeRadius, Vector3 safeCenter)
    {
        var grown = safeRadius - _radius;
        _radius = safeRadius;
        MoveFire(_fireGround, safeCenter, grown);
        MoveFire(_fireElevated, safeCenter, grown);
        Rendering.Globals.SetVector("_RedZoneData", new Vector4(safeCenter, safeRadius));
        Rendering.Globals.SetFloat("_RedZoneTransparency", MathF.Max(0, _redZoneTransparency.Evaluate(safeRadius)));

        ShowWayOut(safeCenter, safeRadius);

        var camera = Camera.Main;
        var direction = camera.Exists() ? DirectionTo(camera, safeCenter) : Vector2.UnitY;
        var arc = _arc.Evaluate(safeRadius);
        var start = float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X)) - arc / 2;
        var (height, emission) = (_height.Evaluate(safeRadius), _emission.Evaluate(safeRadius));
        foreach (var shown in _ring)
        {
            var system = shown.System!;
            system.Transform.Position = safeCenter;
            system.Shape.Radius = safeRadius - _positionOffset;
            system.SizeOverLifetime.SizeMultiplier = height;
            system.Emission.RateOverTimeMultiplier = emission * shown.EmissionWeight;
            Turn(system.Shape, start, arc);
        }

        if (camera.Exists())
            SpreadHaze(camera, safeCenter);

        FadeElevated();
    }

    protected override void OnDisable()
    {
        Rendering.Globals.SetFloat("_RedZoneTransparency", 0);
        Rendering.Globals.SetVector("_RedZoneWay", Vector4.Zero);
        Sight.Destination = null;
        Rendering.Globals.SetVector("_RedZoneData", new Vector4(0, 0, 0, float.MaxValue));
        base.OnDisable();
    }

    private static ParticleSystemOptions[] Present(ParticleSystemOptions[] systems) => [.. systems.Where(static shown => shown.System.Exists())];

    /// <summary>Shows arrows on the ground that lead the player on this client out of the fire or away from its edge.</summary>
    private void ShowWayOut(Vector3 center, float radius)
    {
        var player = MainPlayer is { IsLocal: true } ? MainPlayer.Behaviour : null;
        if (!player.Exists() || GameCore.MatchReferee is not { State: MatchState.Running } || !WayToSafety.IsNeeded(player.Transform.Position, center, radius))
        {
            Rendering.Globals.SetVector("_RedZoneWay", Vector4.Zero);
            Sight.Destination = null;
            return;
        }

        var place = player.SceneObject.FindDrawnPlace().Position.ToVector2();
        var corners = Way.Find(player.Transform.Position, center);
        var next = Shorten(place, corners[0].ToVector2(), LengthOfWay);
        var last = Shorten(next, corners[1].ToVector2(), LengthOfWay - Vector2.Distance(place, next));
        Rendering.Globals.SetVector("_RedZoneWay", new Vector4(place, next.X, next.Y));
        Rendering.Globals.SetVector("_RedZoneTurn", new Vector4(last, 0, 0));
        Sight.Destination = next.ToVector3();
    }

    private static Vector2 Shorten(Vector2 from, Vector2 to, float longest) =>
        Vector2.Distance(from, to) is var length && length > longest ? Vector2.Lerp(from, to, longest / length) : to;

    private static void Turn(ShapeModule shape, float start, float arc)
    {
        shape.Rotation = shape.Rotation with { Z = start };
        shape.Arc = arc;
    }

    /// <summary>Direction from the zone's centre to the point on the ground at which the camera looks.</summary>
    private Vector2 DirectionTo(Camera camera, Vector3 center)
    {
        var (eye, forward) = (camera.Transform.Position, camera.Transform.Forward);
        if (MathF.Abs(forward.Y) > 1e-6f)
            _focus = eye - forward * (eye.Y / forward.Y);

        var way = (_focus - center).ToVector2();
        return way.Length() > 0.00001f ? Vector2.Normalize(way) : Vector2.Zero;
    }

    /// <summary>Moves flames that already burn along with the edge.</summary>
    private void MoveFire(ParticleSystemOptions fire, Vector3 center, float grown)
    {
        if (grown == 0 || !fire.System.Exists() || _particlePool.Length == 0)
            return;

        var particles = _particlePool.AsSpan(0, fire.System.GetParticles(_particlePool));
        if (particles.IsEmpty || Vector3.Distance(particles[0].Position, center) is not (> 0.01f and var radius))
            return;

        foreach (ref var particle in particles)
            particle.Position = center + (particle.Position - center) * ((radius + grown) / radius);

        fire.System.SetParticles(particles);
    }

    private void DressElevated()
    {
        var arena = ArenaRoot.Current;
        if (_elevated.Length == 0 || !arena.Exists())
            return;

        _elevatedLook = new MaterialPropertyBlock();
        _elevatedLook.SetTexture("_VerticalDisplacementMap", arena.Elevation);
        _elevatedLook.SetVector("_VerticalDisplacementParameters", Displacement);
        ApplyElevatedLook();
    }

    private void ApplyElevatedLook()
    {
        foreach (var shown in _elevated)
            shown.System!.GetComponent<ParticleSystemRenderer>()!.SetPropertyBlock(_elevatedLook);
    }

    private void FadeElevated()
    {
        if (_elevatedOpacity == _elevatedTarget || !_elevatedLook.Exists())
            return;

        var step = Runtime.Current.Time.Delta / FadeSeconds;
        _elevatedOpacity = Math.Clamp(_elevatedTarget, _elevatedOpacity - step, _elevatedOpacity + step);
        _elevatedLook.SetFloat("_Opacity", _elevatedOpacity);
        ApplyElevatedLook();
    }

    /// <summary>Fills the visible area outside of the circle.</summary>
    private void SpreadHaze(Camera camera, Vector3 center)
    {
        var (nearest, farthest) = (float.MaxValue, 0f);
        for (var i = 0; i < _corners.Length; i++)
        {
            var ray = camera.ViewportPointToRay(new Vector2(i & 1, i >> 1));
            _corners[i] = ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y);
            var distance = Vector3.Distance(_corners[i], center);
            (nearest, farthest) = (MathF.Min(nearest, distance), MathF.Max(farthest, distance));
        }

        var inner = MathF.Max(_radius, nearest);
        var depth = MathF.Max(farthest - nearest, 0.01f);
        var (middle, arc) = FindSeenArc(center);
        foreach (var shown in _haze)
        {
            var shape = shown.System!.Shape;
            shape.Radius = inner + depth;
            shape.RadiusThickness = depth / (depth + inner);
            Turn(shape, middle - arc / 2, arc);
        }
    }

    /// <summary>Returns the middle and the width of the visible part of the edge, in degrees around the zone's centre.</summary>
    private (float Middle, float Arc) FindSeenArc(Vector3 center)
    {
        var (low, high) = (_corners[0], _corners[0]);
        foreach (var corner in _corners)
            (low, high) = (Vector3.Min(low, corner), Vector3.Max(high, corner));

        if (center.X >= low.X && center.X <= high.X && center.Z >= low.Z && center.Z <= high.Z)
            return (0, 360);

        // Angles are measured from the middle of the screen, so that no corner is more than half a turn away.
        var ahead = ((low + high) / 2 - center).ToVector2();
        var middle = MathF.Atan2(ahead.Y, ahead.X);
        var (first, last) = (0f, 0f);
        foreach (var corner in _corners)
        {
            var way = (corner - center).ToVector2();
            var angle = MathF.IEEERemainder(MathF.Atan2(way.Y, way.X) - middle, MathF.Tau);
            (first, last) = (MathF.Min(first, angle), MathF.Max(last, angle));
        }

        return (float.RadiansToDegrees(middle + (first + last) / 2), float.RadiansToDegrees(last - first) * _externalArcSizeMultiplier);
    }
}

/// <summary>One of the zone's particle systems, and its share of the particles.</summary>
public sealed partial class ParticleSystemOptions
{
    [Field] public ParticleSystem? System { get; set; }

    [Field] public float EmissionWeight { get; set; } = 1;
}
