using System.Numerics;

namespace Engine.Rendering;

/// <summary>A program for the graphics device with what materials need to know of it: passes, values, keywords.</summary>
public sealed partial class Shader : DataAsset
{
    [Dependency] private static partial ShaderLibrary Shaders { get; }

    internal Shader(string name) => Name = name;

    public int RenderQueue { get; internal init; } = Rendering.RenderQueue.Geometry;
    public IReadOnlyList<ShaderPass> Passes { get; internal init; } = [];

    /// <summary>The values that materials may set, with their defaults; a texture's default is its colour.</summary>
    public IReadOnlyDictionary<int, Vector4> Defaults { get; internal init; } = new Dictionary<int, Vector4>();

    public IReadOnlyList<string> Keywords { get; internal init; } = [];

    /// <summary>The vertex and fragment text in the device's language.</summary>
    public string VertexText { get; internal init; } = "";
    public string FragmentText { get; internal init; } = "";

    /// <summary>The device's compiled programs; nobody else reads them.</summary>
    public object? DeviceCopy { get; set; }

    /// <summary>The shader of a name; an unknown one is an error.</summary>
    public static Shader Find(string name) => Shaders.Find(name);
}
