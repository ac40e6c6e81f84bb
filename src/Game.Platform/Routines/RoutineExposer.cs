namespace Game.Platform.Routines;

/// <summary>A component that runs the routines of plain objects.</summary>
public sealed class RoutineExposer : Behaviour;
