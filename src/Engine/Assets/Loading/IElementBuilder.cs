namespace Engine;

/// <summary>Builds scene objects or components from a short form inside templates. Holds no state.</summary>
public interface IElementBuilder
{
    void Build(ContentElement element, SceneObject parent, ContentReader reader);
}
