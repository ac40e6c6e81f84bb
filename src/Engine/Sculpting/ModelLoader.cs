using System.Security.Cryptography;
using System.Text;
using Engine.Animation;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Makes models from their text; each is meshed once and kept on disk until its text changes, unless its mesh came with the program.</summary>
[ContentLoader("Model")]
internal sealed class ModelLoader : IElementLoader
{
    public EngineObject? Load(ContentElement element, ContentReader reader)
    {
        var dressed = reader.Read<Model>(element, "skinOf");
        var (below, textBelow, moves) = dressed.Exists()
            ? (dressed.Layers, dressed.Text, dressed.Moves)
            : ([], Encoding.UTF8.GetBytes(ModelFile.Format), null);
        ContentElement[] layers = [.. below, element];
        var sculpture = SculptureReader.Read(layers, reader);
        if (reader.Problems.Count > 0)
            return null;

        byte[] text = [.. textBelow, .. reader.Content];
        var (name, options) = (reader.AssetName, Runtime.Current.Options);
        return new Model(() => MeshOf(sculpture, name, text, options))
        {
            Bones = sculpture.Bones,
            Sockets = sculpture.Sockets,
            Sway = sculpture.Sway,
            Moves = reader.Read(element, "moves", moves),
            Layers = layers,
            Text = text,
        };
    }

    private static Mesh MeshOf(Sculpture sculpture, string name, byte[] text, RuntimeOptions options)
    {
        var hash = Convert.ToHexStringLower(SHA256.HashData(text))[..24];
        var file = Path.Combine("models", $"{name}-{hash}.mesh");
        foreach (var folder in (string[])[options.MadeFolder, options.CacheFolder])
        {
            if (ModelFile.TryRead(Path.Combine(folder, file)) is not { } known)
                continue;

            known.Name = name;
            return known;
        }

        var mesh = Sculptor.Mesh(sculpture);
        mesh.Name = name;
        ModelFile.Write(Path.Combine(options.CacheFolder, file), mesh);
        return mesh;
    }
}
