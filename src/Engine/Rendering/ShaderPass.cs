namespace Engine.Rendering;

/// <summary>One way in which a shader draws a mesh; a shader draws all its passes in order.</summary>
public sealed record ShaderPass(string Name)
{
    /// <summary>A second name under which materials switch the pass off.</summary>
    public string LightMode { get; init; } = "";

    public PassCulling Culling { get; init; } = PassCulling.Back;
    public PassBlending Blending { get; init; } = PassBlending.None;
    public PassDepthTest DepthTest { get; init; } = PassDepthTest.LessOrEqual;
    public bool WritesDepth { get; init; } = true;

    /// <summary>Drawn into the shadow map instead of the picture.</summary>
    public bool IsShadowCaster => Name == "ShadowCaster";

    /// <summary>The level of detail that the program has to allow for the pass to be drawn.</summary>
    public int Detail { get; init; }

    /// <summary>A colour without which the pass has nothing to show; 0 for none.</summary>
    public int NeededColor { get; init; }

    /// <summary>Set in the pass's own compilation of the shader text.</summary>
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
