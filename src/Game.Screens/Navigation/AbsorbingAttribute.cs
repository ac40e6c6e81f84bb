namespace Game.Screens.Navigation;

/// <summary>Marks a minigame. Invitations to teams wait while the player is on it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AbsorbingAttribute : Attribute;
