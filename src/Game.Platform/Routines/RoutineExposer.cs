namespace Game.Platform.Routines;

/// <summary>Hosts the routines of plain objects.</summary>
public sealed class RoutineExposer : Behaviour;
