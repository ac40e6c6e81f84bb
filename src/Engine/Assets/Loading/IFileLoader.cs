namespace Engine;

/// <summary>Makes an asset from a file of another format. Holds no state.</summary>
public interface IFileLoader
{
    EngineObject? Load(byte[] content, ContentReader reader);
}
