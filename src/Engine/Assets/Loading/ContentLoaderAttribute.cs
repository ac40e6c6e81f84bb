namespace Engine;

/// <summary>Names the root elements, template elements or file extensions (".svg") that a loader or builder handles.</summary>
public sealed class ContentLoaderAttribute(params string[] keys) : ClassAttribute<object>
{
    public string[] Keys => keys;
}

/// <summary>Makes an asset from a root element that is neither a template nor a data asset. Holds no state.</summary>
public interface IElementLoader
{
    EngineObject? Load(ContentElement element, ContentReader reader);
}

/// <summary>Makes an asset from a file of another format. Holds no state.</summary>
public interface IFileLoader
{
    EngineObject? Load(byte[] content, ContentReader reader);
}

/// <summary>A loader that also finds mistakes which span several files, such as a key that two of them define.</summary>
public interface IContentCheck
{
    IEnumerable<ContentProblem> Check(Bundle bundle);
}

/// <summary>Builds scene objects or components from a short form inside templates. Holds no state.</summary>
public interface IElementBuilder
{
    void Build(ContentElement element, SceneObject parent, ContentReader reader);
}
