namespace Engine.Rendering;

/// <summary>How far graphics hardware goes beyond what the renderer needs; nothing where nobody knows.</summary>
/// <param name="ShaderLevel">The version of the shading language, such as 330.</param>
/// <param name="Memory">In megabytes.</param>
/// <param name="RenderTargets">Into so many textures it draws at once.</param>
public readonly record struct GraphicsLimits(
    int ShaderLevel, int Memory, int TextureSize, int CubemapSize, int RenderTargets, bool HasComputeShaders, bool HasCubemapArrays, bool HasSeparateBlending);
