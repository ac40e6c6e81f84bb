namespace Game.Match.Tutorials;

/// <summary>The wall that falls behind a new player, with its collider, its look and the obstacle that bots avoid.</summary>
public sealed partial class OnboardingWallObject : Behaviour
{
    [Field] public SceneObject WallObject { get; private set; } = null!;
    [Field] public SceneObject WallObjectVisual { get; private set; } = null!;
    [Field] public SceneObject NavMeshColliderObject { get; private set; } = null!;
}
