namespace Game.Match.Tutorials;

/// <summary>The wall that falls behind a new player: what blocks the way, what is seen of it, and what bots walk around.</summary>
public sealed partial class OnboardingWallObject : Behaviour
{
    [Field] public SceneObject WallObject { get; private set; } = null!;
    [Field] public SceneObject WallObjectVisual { get; private set; } = null!;
    [Field] public SceneObject NavMeshColliderObject { get; private set; } = null!;
}
