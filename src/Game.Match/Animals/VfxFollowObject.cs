using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Moves a free-standing effect to its owner whenever the owner has moved on a little.</summary>
public sealed partial class VfxFollowObject : Behaviour
{
    private const float MinDist = 0.25f;
    private const float FarDist = 1;

    private Transform? _owner;

    /// <summary>True if the owner no longer exists or is far from the effect.</summary>
    public bool IsFar => !_owner.Exists() || Vector3.DistanceSquared(Transform.Position, _owner.Position) > FarDist * FarDist;

    public void Setup(Transform owner) => _owner = owner;

    protected override void Update()
    {
        if (!_owner.Exists())
            return;

        if (Vector3.DistanceSquared(Transform.Position, _owner.Position) > MinDist * MinDist)
            Transform.Position = _owner.Position;

        Transform.Rotation = _owner.Rotation;
    }
}
