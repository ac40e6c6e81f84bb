namespace Game.Match.Simulation;

/// <summary>Owns the visible object that a client shows for a networked object.</summary>
public interface IBaseRendererController
{
    void DestroyRenderer();
}
