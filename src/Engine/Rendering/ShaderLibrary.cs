namespace Engine.Rendering;

/// <summary>The shaders of a runtime by name, read from text when first asked for.</summary>
public sealed class ShaderLibrary
{
    private readonly Dictionary<string, Shader> _shaders = [];

    public Shader Find(string name)
    {
        if (_shaders.TryGetValue(name, out var shader))
            return shader;

        using var stream = typeof(ShaderLibrary).Assembly.GetManifestResourceStream($"Engine.Shaders.{name}.glsl")
            ?? throw new ArgumentException($"There is no shader \"{name}\".", nameof(name));
        using var reader = new StreamReader(stream);
        return Add(name, reader.ReadToEnd());
    }

    /// <summary>Adds a shader from its text, or replaces the one of the same name for materials made from now on.</summary>
    public Shader Add(string name, string text) => _shaders[name] = ShaderReader.Read(name, text);
}
