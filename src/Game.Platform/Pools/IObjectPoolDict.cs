namespace Game.Platform.Pools;

/// <summary>The untyped interface of tables of pools.</summary>
public interface IObjectPoolDict
{
    /// <summary>Clears and removes every pool.</summary>
    void Clear();
}
