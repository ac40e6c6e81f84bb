namespace Game.Screens.Navigation;

/// <summary>Marks a game within the game, on which nobody is asked whether he wants to play with others.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AbsorbingAttribute : Attribute;
