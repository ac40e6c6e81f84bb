using System.Security.Cryptography;
using System.Text;

namespace Engine.Sculpting;

/// <summary>The models of a runtime by name, meshed once and kept on disk until their text changes.</summary>
public sealed class ModelLibrary : IRuntimeService
{
    private readonly Dictionary<string, Model> _models = [];
    private RuntimeOptions _options = new();

    public void Attach(Runtime runtime) => _options = runtime.Options;

    public string Folder => Path.Combine(_options.ContentFolder, "models");

    /// <summary>The names of all models there are.</summary>
    public IEnumerable<string> Names =>
        Directory.EnumerateFiles(Folder, "*.xml", SearchOption.AllDirectories).Select(static path => Path.GetFileNameWithoutExtension(path)).Order(StringComparer.Ordinal);

    /// <summary>The model of a name; none or a faulty one is an error with its file.</summary>
    public Model Load(string name)
    {
        if (_models.TryGetValue(name, out var known) && known.Exists())
            return known;

        var file = Directory.EnumerateFiles(Folder, name + ".xml", SearchOption.AllDirectories).FirstOrDefault()
            ?? throw new FileNotFoundException($"There is no model \"{name}\" in {Folder}.");
        return _models[name] = Make(name, File.ReadAllText(file), file);
    }

    /// <summary>Reads a model again at its next use.</summary>
    public void Forget(string name) => _models.Remove(name);

    private Model Make(string name, string text, string file)
    {
        var sculpture = SculptureReader.Read(name, text, file);
        var hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(ModelFile.Format + text)))[..24];
        var cached = Path.Combine(_options.CacheFolder, "models", $"{name}-{hash}.mesh");
        if (ModelFile.TryRead(cached) is not { } mesh)
        {
            mesh = Sculptor.Mesh(sculpture);
            ModelFile.Write(cached, mesh);
        }

        mesh.Name = name;

        return new Model { Name = name, Mesh = mesh, Bones = sculpture.Bones, Sockets = sculpture.Sockets, Sway = sculpture.Sway };
    }
}
