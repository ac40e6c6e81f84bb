namespace Engine;

/// <summary>Makes an asset from a root element that is neither a template nor a data asset. Holds no state.</summary>
public interface IElementLoader
{
    EngineObject? Load(ContentElement element, ContentReader reader);
}
