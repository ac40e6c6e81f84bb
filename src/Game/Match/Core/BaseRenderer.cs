namespace Game.Match.Core;

/// <summary>What a <see cref="BaseRendererController{T}"/> drives.</summary>
public abstract class BaseRenderer : GameBehaviour;
