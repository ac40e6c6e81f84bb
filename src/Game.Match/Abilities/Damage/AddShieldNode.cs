namespace Game.Match.Abilities;

/// <summary>Adds to what protects the player.</summary>
public sealed partial class AddShieldNode : ShieldNode;
