using System.Numerics;
using Engine.Rendering;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>A piece of land for display only: it has the floor and plants of an arena, but nothing that a match needs.</summary>
public sealed partial class Clearing : Behaviour, ILand
{
    /// <summary>Approximate cell size of the ground mask, in world units.</summary>
    private const float GroundDetail = 0.25f;

    [Field] private Vector2 _size = new(32);

    /// <summary>Ground where no shape covers it.</summary>
    [Field] private GroundSurface _meadow = null!;

    /// <summary>How far the natural edges of the ground may deviate from the drawn shapes, in world units.</summary>
    [Field] private float _roughness;

    /// <summary>Circles to keep free of plants: X, Z and radius.</summary>
    [Field] private Vector3[] _kept = [];

    public Vector2 Min => Transform.Position.ToVector2() - _size / 2;
    public Vector2 Max => Transform.Position.ToVector2() + _size / 2;

    public GroundPlan Ground { get; private set; } = null!;

    /// <summary>True once everything is visible.</summary>
    public bool IsReady { get; private set; }

    public float DistanceOutside(Vector2 place)
    {
        var away = Vector2.Abs(place - Transform.Position.ToVector2()) - _size / 2;
        return MathF.Max(away.X, away.Y);
    }

    public bool IsBuiltOn(Vector2 place, float room = 0.3f)
    {
        var local = place - Transform.Position.ToVector2();
        return Array.Exists(_kept, kept => Vector2.Distance(local, kept.AsVector2()) < kept.Z + room);
    }

    protected override void Awake()
    {
        // Without a screen there is nothing to wait for.
        IsReady = Runtime.Current.Options.Headless;
        if (!IsReady)
            Lay().Forget();
    }

    private async Task Lay()
    {
        Ground = new GroundPlan(Min, _size, (int)(MathF.Max(_size.X, _size.Y) / GroundDetail / 4) * 4, (_meadow, _meadow), _roughness);
        foreach (var shape in GetComponentsInChildren<GroundShape>())
            Ground.Add(shape);

        await Task.Run(Ground.Finish);
        if (!this.Exists())
            return;

        await ArenaFloor.Create(SceneObject, Ground, _size);
        foreach (var foliage in this.Exists() ? GetComponentsInChildren<Foliage>() : [])
        {
            await GameTask.Breathe();
            if (!this.Exists())
                return;

            foliage.Grow(this);
        }

        IsReady = true;
    }
}
