namespace Game.Platform.Pools;

/// <summary>A table of pools, whatever its keys are.</summary>
public interface IObjectPoolDict
{
    /// <summary>Clears every pool and forgets them all.</summary>
    void Clear();
}
