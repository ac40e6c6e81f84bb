namespace Game.Match.Status;

/// <summary>Marks the target that a hunter has chosen.</summary>
public sealed partial class KomodoTargetStatusBehaviours : StatusBehaviour;
