namespace Engine.Navigation;

/// <summary>Holds the navigation mesh of the loaded arena.</summary>
/// <remarks>Get it with <c>Runtime.Current.Get&lt;NavigationSystem&gt;()</c>.</remarks>
public sealed class NavigationSystem
{
    /// <summary>The current mesh; without an arena, an empty mesh on which no search succeeds.</summary>
    public NavigationMesh Mesh { get; set; } = NavigationMesh.CreateEmpty();

    public void Clear() => Mesh = NavigationMesh.CreateEmpty();
}
