/*
 * Turns one element into a Material. Load creates it from the required shader name, applies queue,
 * keywords and disabled passes, then hands each attribute whose name starts with an underscore to
 * SetValue. There the form of the text alone decides between texture, colour and vector.
 */
using System.Globalization;
using System.Numerics;

namespace Engine.Rendering;

/// <summary>Loads materials from text: attributes that begin with "_" are values, colours or textures for the shader.</summary>
[ContentLoader("Material")]
internal sealed class MaterialLoader : IElementLoader
{
    public EngineObject? Load(ContentElement element, ContentReader reader)
    {
        var shader = element.Take("shader") ?? throw new ContentException(element.Line, "A material needs a shader.");
        Material material;
        // A shader name that the constructor rejects is reported with the element's line, so that
        // the error points into the content.
        try
        {
            material = new Material(shader);
        }
        catch (ArgumentException exception)
        {
            throw new ContentException(element.Line, exception.Message);
        }

        material.RenderQueue = reader.Read(element, "queue", material.RenderQueue);
        foreach (var keyword in Words(element.Take("keywords")))
            material.EnableKeyword(keyword);
        foreach (var pass in Words(element.Take("withoutPasses")))
            material.SetShaderPassEnabled(pass, false);
        foreach (var attribute in element.Attributes)
        {
            if (attribute.Name[0] == '_')
                SetValue(material, element, attribute, reader);
        }

        return material;
    }

    private static void SetValue(Material material, ContentElement element, ContentAttribute attribute, ContentReader reader)
    {
        // '#' can start both a colour and a reference: "#fff" parses and goes on as a colour,
        // while text that does not parse is read as a texture, which the callback stores.
        if (attribute.Value is ['@' or '#', ..] && !Color.TryParse(attribute.Value, out _))
        {
            reader.Read<Texture>(element, attribute.Name, texture => material.SetTexture(attribute.Name, texture));
            return;
        }

        // These values are parsed without Take or the reader, so the attribute has to be marked
        // here.
        attribute.IsTaken = true;
        if (attribute.Value is ['#', ..])
        {
            material.SetColor(attribute.Name, Color.Parse(attribute.Value));
            return;
        }

        Span<float> numbers = stackalloc float[4];
        var count = 0;
        foreach (var word in Words(attribute.Value))
        {
            // The count is tested first, so a fifth word throws this exception instead of indexing
            // past the four slots.
            if (count == 4 || !float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[count++]))
                throw new ContentException(attribute.Line, $"{attribute.Name}=\"{attribute.Value}\" is neither a colour, a texture nor up to four numbers.");
        }

        material.SetVector(attribute.Name, new Vector4(numbers));
    }

    private static string[] Words(string? text) => text?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
}
