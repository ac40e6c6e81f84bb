using System.Security.Cryptography;
using System.Text;
using Engine.Animation;

namespace Engine.Sculpting;

/// <summary>Makes models from their text; each is meshed once and kept on disk until its text changes.</summary>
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
        var hash = Convert.ToHexStringLower(SHA256.HashData(text))[..24];
        var cached = Path.Combine(Runtime.Current.Options.CacheFolder, "models", $"{reader.AssetName}-{hash}.mesh");
        if (ModelFile.TryRead(cached) is not { } mesh)
        {
            mesh = Sculptor.Mesh(sculpture);
            mesh.Name = reader.AssetName;
            ModelFile.Write(cached, mesh);
        }

        mesh.Name = reader.AssetName;
        return new Model { Mesh = mesh, Bones = sculpture.Bones, Sockets = sculpture.Sockets, Sway = sculpture.Sway, Moves = reader.Read(element, "moves", moves), Layers = layers, Text = text };
    }
}
