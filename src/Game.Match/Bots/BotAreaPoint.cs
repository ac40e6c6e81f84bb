using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>A circle in which bots lay no traps, because every player has to pass there.</summary>
public sealed partial class BotAreaPoint : Component
{
    [Field] public float Radius { get; private set; } = 2;

    public bool IsPointInside(Vector3 point) => Vector2.DistanceSquared(point.ToVector2(), Transform.Position.ToVector2()) < Radius * Radius;
}
