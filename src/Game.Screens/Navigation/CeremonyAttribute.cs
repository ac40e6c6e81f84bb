namespace Game.Screens.Navigation;

/// <summary>Marks a screen that plays in a scene of its own, which is loaded only for it. Screens that can wait do so until it is over.</summary>
/// <param name="scene">The scene's name. Its cameras draw over everything that showed before.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CeremonyAttribute(string scene) : Attribute
{
    public string Scene => scene;
}
