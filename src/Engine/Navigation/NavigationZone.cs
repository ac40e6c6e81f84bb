namespace Engine.Navigation;

/// <summary>Gives the ground under its object's colliders an area type, such as water, instead of blocking it.</summary>
public sealed partial class NavigationZone : Component
{
    /// <summary>The area type; 0 is ordinary walkable ground.</summary>
    [Field] public int Area { get; set; } = 1;
}
