namespace Engine.Rendering;

/// <summary>The shaders of a runtime by name, read at their first use.</summary>
public sealed partial class ShaderLibrary
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly Dictionary<string, Shader> _shaders = [];

    /// <summary>Finds a shader of the engine, or else of the content; folders in front of the name are ignored.</summary>
    public Shader Find(string name)
    {
        if (_shaders.TryGetValue(name, out var shader))
            return shader;

        using var stream = typeof(ShaderLibrary).Assembly.GetManifestResourceStream($"Engine.Shaders.{name}.glsl");
        if (stream != null)
        {
            using var reader = new StreamReader(stream);
            return Add(name, reader.ReadToEnd());
        }

        return _shaders[name] = Assets.Load<Shader>(name[(name.LastIndexOf('/') + 1)..])
            ?? throw new ArgumentException($"There is no shader \"{name}\".", nameof(name));
    }

    /// <summary>Adds a shader from its text. It replaces one of the same name for materials that are created later.</summary>
    public Shader Add(string name, string text) => _shaders[name] = ShaderReader.Read(name, text);
}
