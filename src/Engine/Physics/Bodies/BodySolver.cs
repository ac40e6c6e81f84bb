using System.Numerics;

namespace Engine.Physics;

/// <summary>Moves dynamic bodies within one step: along their velocity, out of obstacles, and apart from each other.</summary>
/// <remarks>Deterministic: bodies are processed in the order of their places, not of their creation, and sums run in a fixed order.</remarks>
internal sealed class BodySolver(ColliderIndex index, CollisionRules rules)
{
    /// <summary>Overlaps below this, in world units, are ignored; otherwise a body that leans against a wall would never come to rest.</summary>
    private const float Tolerance = 0.00001f;

    private const int MostPushes = 16;
    private const int MostRounds = 16;

    private readonly List<Rigidbody> _bodies = [];

    public List<Rigidbody> Bodies => _bodies;

    public void Step(float seconds)
    {
        foreach (var body in _bodies)
        {
            if (body.Velocity == Vector3.Zero && !body.IsUnsettled)
                continue;

            Advance(body, seconds);
            if (body.Drag > 0)
                body.Velocity *= MathF.Max(0, 1 - body.Drag * seconds);
        }

        for (var round = 0; round < MostRounds && PushApart(); round++)
        {
            foreach (var body in _bodies)
            {
                if (body.IsUnsettled)
                    body.Place(ClearOfObstacles(body, body.Position));
            }
        }
    }

    public void LookAround(Rigidbody body)
    {
        if (!body.Surroundings.Covers(body.Position))
            body.Surroundings.Gather(body, body.Position, index, rules);
    }

    private void Advance(Rigidbody body, float seconds)
    {
        var start = body.Position;
        var way = new Vector3(body.Velocity.X * seconds, 0, body.Velocity.Z * seconds);
        var stride = body.Outline.Radius * 0.5f;
        var legs = body.Detection == CollisionDetection.Continuous && stride > 0
            ? (int)Math.Clamp(MathF.Ceiling(Exact.Length(way) / stride), 1, 256)
            : 1;

        // The detour is stored apart from the free path, so that a body without contacts ends at exactly start + way.
        var detour = Vector3.Zero;
        for (var leg = 1; leg <= legs; leg++)
        {
            var free = start + (leg == legs ? way : way * (leg / (float)legs));
            var wanted = free + detour;
            var clear = ClearOfObstacles(body, wanted);
            if (clear != wanted)
                detour = clear - free;
        }

        body.Place(start + way + detour);
    }

    private Vector3 ClearOfObstacles(Rigidbody body, Vector3 position)
    {
        if (!body.Surroundings.Covers(position))
            body.Surroundings.Gather(body, position, index, rules);

        var outlines = body.Surroundings.Outlines;
        if (outlines.Count == 0)
            return position;

        var start = position.OnGround() + body.Outline.Offset;
        var center = start;
        var wall = Vector2.Zero;
        for (var push = 0; push < MostPushes; push++)
        {
            if (!outlines.FindDeepest(center, body.Outline.Radius, out var depth, out var away) || depth <= Tolerance)
                break;

            center += PushAlong(wall, away, depth);
            wall = away;
        }

        if (center == start)
            return position;

        var shift = center - start;
        return new Vector3(position.X + shift.X, position.Y, position.Z + shift.Y);
    }

    /// <summary>The push out of an obstacle; in a corner, the push runs along the wall that the previous push cleared.</summary>
    private static Vector2 PushAlong(Vector2 wall, Vector2 away, float depth)
    {
        if (wall == Vector2.Zero || Exact.Dot(wall, away) >= 0)
            return away * depth;

        var along = new Vector2(-wall.Y, wall.X);
        var gain = Exact.Dot(along, away);
        return MathF.Abs(gain) > 0.1f ? along * (depth / gain) : away * depth;
    }

    /// <summary>Pushes every overlapping pair apart, each body by half the overlap; true if there was any.</summary>
    private bool PushApart()
    {
        SortByPlace();
        var widest = 0f;
        foreach (var body in _bodies)
            widest = MathF.Max(widest, body.Outline.Radius);

        var found = false;
        for (var i = 0; i < _bodies.Count; i++)
        {
            var body = _bodies[i];
            if (!body.Outline.Collider.Exists())
                continue;

            var limit = body.Ground.X + body.Outline.Radius + widest;
            for (var j = i + 1; j < _bodies.Count && _bodies[j].Ground.X < limit; j++)
            {
                if (body.IsUnsettled || _bodies[j].IsUnsettled)
                    found |= PushApart(body, _bodies[j]);
            }
        }

        return found;
    }

    private bool PushApart(Rigidbody a, Rigidbody b)
    {
        var offset = b.Ground - a.Ground;
        var reach = a.Outline.Radius + b.Outline.Radius;
        var square = Exact.Dot(offset, offset);
        if (square >= reach * reach || !b.Outline.Collider.Exists() || !rules.Allow(a.Outline.Collider!, b.Outline.Collider))
            return false;

        if (a.Position.Y + a.Outline.High <= b.Position.Y + b.Outline.Low || b.Position.Y + b.Outline.High <= a.Position.Y + a.Outline.Low)
            return false;

        var distance = MathF.Sqrt(square);
        var overlap = reach - distance;
        if (overlap <= Tolerance)
            return false;

        var half = (distance > 1e-6f ? offset / distance : Vector2.UnitX) * (overlap * 0.5f);
        var shift = new Vector3(half.X, 0, half.Y);
        a.Place(a.Position - shift);
        b.Place(b.Position + shift);
        return true;
    }

    /// <summary>Sorts bodies by place with insertion sort, which is fastest because the order hardly changes between steps.</summary>
    private void SortByPlace()
    {
        for (var i = 1; i < _bodies.Count; i++)
        {
            var body = _bodies[i];
            var place = i;
            for (; place > 0 && IsBefore(body, _bodies[place - 1]); place--)
                _bodies[place] = _bodies[place - 1];

            _bodies[place] = body;
        }
    }

    private static bool IsBefore(Rigidbody a, Rigidbody b)
    {
        var (one, two) = (a.Ground, b.Ground);
        if (one.X != two.X)
            return one.X < two.X;

        return one.Y != two.Y ? one.Y < two.Y : a.InstanceId < b.InstanceId;
    }
}
