namespace Engine;

/// <summary>Reads scene files: a list of objects, written as in templates.</summary>
[ContentLoader("Scene")]
internal sealed class SceneLoader : IElementLoader
{
    public EngineObject Load(ContentElement element, ContentReader reader)
    {
        var holder = SceneObject.CreateTemplate("Scene");
        reader.ReadChildren(holder, element);
        if (holder.Components.Count > 1)
            reader.Report(element.Line, $"A scene is made of objects: {holder.Components[1].GetType().Name} needs one around it.");

        return new SceneContent(holder);
    }
}
