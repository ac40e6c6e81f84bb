using System.Security.Cryptography;
using System.Text;

namespace Engine.Sculpting;

/// <summary>Makes models from their text; each is meshed once and kept on disk until its text changes.</summary>
[ContentLoader("Model")]
internal sealed class ModelLoader : IElementLoader
{
    public EngineObject? Load(ContentElement element, ContentReader reader)
    {
        var sculpture = SculptureReader.Read(element, reader);
        if (reader.Problems.Count > 0)
            return null;

        var hash = Convert.ToHexStringLower(SHA256.HashData([.. Encoding.UTF8.GetBytes(ModelFile.Format), .. reader.Content]))[..24];
        var cached = Path.Combine(Runtime.Current.Options.CacheFolder, "models", $"{reader.AssetName}-{hash}.mesh");
        if (ModelFile.TryRead(cached) is not { } mesh)
        {
            mesh = Sculptor.Mesh(sculpture);
            mesh.Name = reader.AssetName;
            ModelFile.Write(cached, mesh);
        }

        mesh.Name = reader.AssetName;
        return new Model { Mesh = mesh, Bones = sculpture.Bones, Sockets = sculpture.Sockets, Sway = sculpture.Sway };
    }
}
