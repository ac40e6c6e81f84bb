namespace Game.Match.Simulation;

/// <summary>The visible object that a <see cref="BaseRendererController{T}"/> controls.</summary>
public abstract class BaseRenderer : GameBehaviour;
