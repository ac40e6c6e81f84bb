/*
 * Turns a model element into a Model, reading its shapes at once but leaving the mesh to a
 * function that runs at first use. A skin puts its own element on top of the layers of its base
 * model. Reported problems end the load with null before a Model is made. When the mesh is needed,
 * it comes from the stored file or else from Sculptor, which then fills that file.
 */
using Engine.Animation;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>
/// Loads models from their text. Each mesh is made once and stored on disk until the text changes, unless it came with the program.
/// </summary>
[ContentLoader("Model")]
internal sealed class ModelLoader : IElementLoader
{
    public EngineObject? Load(ContentElement element, ContentReader reader)
    {
        var dressed = reader.Read<Model>(element, "skinOf");
        if (reader.Problems.Count > 0)
        {
            reader.LacksTemplate = true;
            return null;
        }

        var (below, textBelow, moves) = dressed.Exists()
            ? (dressed.Layers, dressed.Text, dressed.Moves)
            : ([], [], null);
        // A skin without its own "moves" keeps those of its base.
        moves = reader.Read(element, "moves", moves);
        ContentElement[] layers = [.. below, element];
        var sculpture = SculptureReader.Read(layers, reader);
        if (reader.Problems.Count > 0)
            return null;

        var other = reader.Read<Model>(element, "becomes");
        var morph = other.Exists() ? new Morph(other.Name, sculpture, other.Sculpture) : null;
        if (morph is { Difference: { } difference })
            reader.Report(element.Line, $"{other!.Name} is not made of the same shapes in the same order: {difference}.");

        // Catches both a failed read of "becomes" and the mismatch reported above.
        if (reader.Problems.Count > 0)
            return null;

        // Covers every text that shapes the mesh, including the base's and the morph target's, so
        // a change in one of them also counts as a change here.
        byte[] text = [.. textBelow, .. reader.Content, .. other.Exists() ? other.Text : []];
        var (name, options) = (reader.AssetName, Runtime.Current.Options);
        return new Model(() => MeshOf(sculpture, morph, name, text, options))
        {
            Bones = sculpture.Bones,
            Sockets = sculpture.Sockets,
            Sway = sculpture.Sway,
            Moves = moves,
            Layers = layers,
            Sculpture = sculpture,
            Text = text,
        };
    }

    private static Mesh MeshOf(Sculpture sculpture, Morph? morph, string name, byte[] text, RuntimeOptions options)
    {
        var file = new MadeFile(options, "models", name, text);
        var mesh = file.TryRead(ModelFile.Read);
        if (!mesh.Exists())
        {
            mesh = Sculptor.Mesh(sculpture, morph);
            file.Write(writer => ModelFile.Write(writer, mesh));
        }

        // The file format holds no mesh name, so it is set on both paths.
        mesh.Name = name;
        return mesh;
    }
}
