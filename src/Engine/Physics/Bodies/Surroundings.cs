using System.Numerics;

namespace Engine.Physics;

/// <summary>A cache of the static colliders near a body, valid until the body leaves the region or something there changes.</summary>
internal sealed class Surroundings
{
    /// <summary>How far the body may move, in world units, before its surroundings are searched again.</summary>
    public const float Margin = 1.5f;

    private Vector2 _center;

    public bool IsValid { get; private set; }
    public Aabb Region { get; private set; }
    public Outlines Outlines { get; } = new();

    /// <summary>Pairs of colliders that may overlap soon and of which at least one is a trigger.</summary>
    public List<(Collider Own, Collider Other)> Triggers { get; } = [];

    public void Invalidate() => IsValid = false;

    public void Clear()
    {
        Invalidate();
        Region = default;
        Outlines.Clear();
        Triggers.Clear();
    }

    public bool Covers(Vector3 position) =>
        IsValid && MathF.Abs(position.X - _center.X) <= Margin && MathF.Abs(position.Z - _center.Y) <= Margin;

    public void Gather(Rigidbody body, Vector3 position, ColliderIndex index, CollisionRules rules)
    {
        Outlines.Clear();
        Triggers.Clear();
        _center = position.OnGround();
        IsValid = true;
        Region = new Aabb(position, position);
        if (body.Outline.Collider.Exists())
            GatherObstacles(body.Outline, body.Outline.Collider, position, index, rules);

        foreach (var own in body.Colliders)
        {
            var search = new TriggerSearch(own, this, rules, index);
            var region = own.ShapeOnBody.Moved(position).Bounds.Grown(Margin);
            Region = Region.With(region);
            index.Tree.Search(region, rules.MaskOf(own.Layer), ref search);
        }
    }

    private void GatherObstacles(in BodyShape shape, Collider outline, Vector3 position, ColliderIndex index, CollisionRules rules)
    {
        var center = position + new Vector3(shape.Offset.X, 0, shape.Offset.Y);
        var reach = shape.Radius + Margin;

        // The height is reduced slightly, because the floor below the feet and a beam that touches the head must not block.
        const float skin = 0.01f;
        var (low, high) = (position.Y + shape.Low + skin, position.Y + shape.High - skin);
        Region = new Aabb(new Vector3(center.X - reach, low, center.Z - reach), new Vector3(center.X + reach, high, center.Z + reach));
        var search = new ObstacleSearch(outline, low, high, Outlines, rules, index);
        index.Tree.Search(Region, rules.MaskOf(outline.Layer), ref search);
    }

    private readonly struct ObstacleSearch(Collider own, float low, float high, Outlines outlines, CollisionRules rules, ColliderIndex index) : ITreeVisitor
    {
        public float Visit(int item, float distance)
        {
            var other = index[item];
            if (!other.IsTrigger && other.AttachedBody is not { IsSimulated: true } && other.AttachedBody != own.AttachedBody && rules.Allow(own, other))
                outlines.Add(other, low, high);

            return distance;
        }
    }

    private readonly struct TriggerSearch(Collider own, Surroundings surroundings, CollisionRules rules, ColliderIndex index) : ITreeVisitor
    {
        public float Visit(int item, float distance)
        {
            var other = index[item];
            if (other.AttachedBody is not { IsSimulated: true } && rules.CanNotice(own, other))
                surroundings.Triggers.Add((own, other));

            return distance;
        }
    }
}
