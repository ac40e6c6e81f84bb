namespace Engine;

/// <summary>An asset that holds others under names of their own, reached as "Asset/Part".</summary>
public interface IAssetCollection
{
    EngineObject? FindPart(string name);
}
