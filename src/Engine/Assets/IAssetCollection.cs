namespace Engine;

/// <summary>An asset that holds other assets by name, loaded as "Asset/Part".</summary>
public interface IAssetCollection
{
    EngineObject? FindPart(string name);
}
