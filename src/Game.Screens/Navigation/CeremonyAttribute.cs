namespace Game.Screens.Navigation;

/// <summary>Marks a screen that plays in a scene of its own, which is there only for it. Others that can wait do so until it is over.</summary>
/// <param name="scene">The scene's name; its cameras draw over whatever was there before.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CeremonyAttribute(string scene) : Attribute
{
    public string Scene => scene;
}
