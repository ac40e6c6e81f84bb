using Engine;

namespace Game.Foundation;

/// <summary>Hosts the routines of plain objects.</summary>
public sealed class RoutineExposer : Behaviour;
