namespace Engine.Rendering;

/// <summary>One pass of a shader; a mesh is drawn with all passes in order.</summary>
public sealed record ShaderPass(string Name)
{
    /// <summary>A second name by which materials can disable the pass.</summary>
    public string LightMode { get; init; } = "";

    public PassCulling Culling { get; init; } = PassCulling.Back;
    public PassBlending Blending { get; init; } = PassBlending.None;
    public PassDepthTest DepthTest { get; init; } = PassDepthTest.LessOrEqual;
    public bool WritesDepth { get; init; } = true;

    /// <summary>Whether the pass draws into the shadow map instead of the view.</summary>
    public bool IsShadowCaster => Name == "ShadowCaster";

    /// <summary>The pass is skipped when <see cref="RenderSettings.MaximumShaderDetail"/> is below this level.</summary>
    public int Detail { get; init; }

    /// <summary>The id of a colour value without which the pass draws nothing and is skipped; 0 for none.</summary>
    public int NeededColor { get; init; }

    /// <summary>A preprocessor symbol that is defined when the shader text is compiled for this pass.</summary>
    public string Define { get; init; } = "";
}

/// <summary>Which faces of triangles a pass culls.</summary>
public enum PassCulling
{
    None,
    Back,
    Front,
}

/// <summary>The blend mode of a pass; Material reads _SrcBlend and _DstBlend.</summary>
public enum PassBlending
{
    None,
    Alpha,
    Premultiplied,
    Additive,
    Multiply,
    Material,
}

/// <summary>The depth test of a pass.</summary>
public enum PassDepthTest
{
    LessOrEqual,
    Greater,
    Always,
}
