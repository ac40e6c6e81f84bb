namespace Game.Match.Simulation;

/// <summary>What a <see cref="BaseRendererController{T}"/> drives.</summary>
public abstract class BaseRenderer : GameBehaviour;
