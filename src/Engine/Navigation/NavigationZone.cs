namespace Engine.Navigation;

/// <summary>Gives the ground under its object's colliders an area type, such as water, instead of blocking it.</summary>
public sealed partial class NavigationZone : Component
{
    [Field] private int _area = 1;

    /// <summary>The area type; 0 is ordinary walkable ground.</summary>
    public int Area
    {
        get => _area;
        set => _area = value;
    }
}
