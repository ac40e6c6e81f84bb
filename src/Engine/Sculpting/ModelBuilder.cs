/*
 * Adds a template child for a model reference, then lets the reader handle the rest of the
 * element.
 */
namespace Engine.Sculpting;

/// <summary>Adds a model to a template: &lt;Model model="@Lion" localPosition="1 0 2"/&gt;.</summary>
[ContentLoader("Model")]
internal sealed class ModelBuilder : IElementBuilder
{
    public void Build(ContentElement element, SceneObject parent, ContentReader reader)
    {
        var shown = SceneObject.CreateTemplate(element.Take("name") ?? element.Peek("model")?.TrimStart('@') ?? "", parent);
        reader.Read<Model>(element, "model", model =>
        {
            if (model.Exists())
                model.AddTo(shown);
        });
        reader.ReadObject(shown, element);
    }
}
