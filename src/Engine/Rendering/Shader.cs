using System.Numerics;

namespace Engine.Rendering;

/// <summary>A program for the graphics device, with its passes, values and keywords.</summary>
public sealed partial class Shader : DataAsset
{
    [Dependency] private static partial ShaderLibrary Shaders { get; }

    internal Shader(string name) => Name = name;

    public int RenderQueue { get; internal init; } = Rendering.RenderQueue.Geometry;
    public IReadOnlyList<ShaderPass> Passes { get; internal init; } = [];

    /// <summary>The values that materials can set, with their defaults; the default of a texture is a plain colour.</summary>
    public IReadOnlyDictionary<int, Vector4> Defaults { get; internal init; } = new Dictionary<int, Vector4>();

    public IReadOnlyList<string> Keywords { get; internal init; } = [];

    /// <summary>The source text of the vertex and fragment shader.</summary>
    public string VertexText { get; internal init; } = "";
    public string FragmentText { get; internal init; } = "";

    /// <summary>The device's compiled programs; only the device uses them.</summary>
    public object? DeviceCopy { get; set; }

    /// <summary>Finds a shader by name; throws when there is none.</summary>
    public static Shader Find(string name) => Shaders.Find(name);
}
