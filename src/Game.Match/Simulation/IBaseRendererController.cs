namespace Game.Match.Simulation;

/// <summary>Owns what a client draws for a networked object.</summary>
public interface IBaseRendererController
{
    void DestroyRenderer();
}
