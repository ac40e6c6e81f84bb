using System.Security.Cryptography;
using System.Text;
using Engine.Rendering;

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

        var (name, content, cache) = (reader.AssetName, reader.Content, Runtime.Current.Options.CacheFolder);
        return new Model(ContentReader.MakeToSee(() => MeshOf(sculpture, name, content, cache))) { Bones = sculpture.Bones, Sockets = sculpture.Sockets, Sway = sculpture.Sway };
    }

    private static Mesh MeshOf(Sculpture sculpture, string name, byte[] content, string cacheFolder)
    {
        var hash = Convert.ToHexStringLower(SHA256.HashData([.. Encoding.UTF8.GetBytes(ModelFile.Format), .. content]))[..24];
        var cached = Path.Combine(cacheFolder, "models", $"{name}-{hash}.mesh");
        if (ModelFile.TryRead(cached) is { } known)
        {
            known.Name = name;
            return known;
        }

        var mesh = Sculptor.Mesh(sculpture);
        mesh.Name = name;
        ModelFile.Write(cached, mesh);
        return mesh;
    }
}
