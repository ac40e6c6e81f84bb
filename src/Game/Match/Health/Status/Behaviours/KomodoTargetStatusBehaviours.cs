using Engine;

namespace Game.Match.Health;

/// <summary>Marks the prey that a hunter has chosen.</summary>
public sealed partial class KomodoTargetStatusBehaviours : StatusBehaviour;
