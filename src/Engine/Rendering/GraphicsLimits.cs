namespace Engine.Rendering;

/// <summary>Capabilities of the graphics hardware beyond those that the renderer needs; 0 where they are unknown.</summary>
/// <param name="ShaderLevel">The version of the shading language, such as 330.</param>
/// <param name="Memory">In megabytes.</param>
/// <param name="RenderTargets">The number of textures into which one pass can draw.</param>
public readonly record struct GraphicsLimits(
    int ShaderLevel, int Memory, int TextureSize, int CubemapSize, int RenderTargets, bool HasComputeShaders, bool HasCubemapArrays, bool HasSeparateBlending);
