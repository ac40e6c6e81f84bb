namespace Game.Match.Status;

/// <summary>Marks the prey that a hunter has chosen.</summary>
public sealed partial class KomodoTargetStatusBehaviours : StatusBehaviour;
