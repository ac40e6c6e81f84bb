/*
 * Translates the engine's filter and wrap settings into OpenGL parameters for the 2D texture bound
 * to the active unit, so the caller must bind it first.
 */
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>Sets the filter and wrap mode of the bound texture.</summary>
internal static class GlSampling
{
    public static void Apply(GL gl, TextureFilter filter, TextureWrap wrapping, bool hasSmallerCopies = false)
    {
        // Trilinear without smaller copies falls back to linear: a mipmap filter on a texture that
        // lacks its mipmap levels makes it incomplete, and it would not be sampled properly.
        // Enlarging never uses mipmaps.
        var (small, large) = filter switch
        {
            TextureFilter.Point => (GLEnum.Nearest, GLEnum.Nearest),
            TextureFilter.Trilinear when hasSmallerCopies => (GLEnum.LinearMipmapLinear, GLEnum.Linear),
            _ => (GLEnum.Linear, GLEnum.Linear),
        };
        var wrap = wrapping switch
        {
            TextureWrap.Repeat => GLEnum.Repeat,
            TextureWrap.Mirror => GLEnum.MirroredRepeat,
            _ => GLEnum.ClampToEdge,
        };
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)small);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)large);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)wrap);
    }
}
