/*
 * Keeps a square depth texture and a framebuffer that draws into it. Both public binding methods
 * go through Prepare, which creates the two objects once and allocates new storage whenever the
 * size changes. Drawing clears the old depths first; afterwards the same texture is bound for
 * shaders to compare with.
 */
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>The depth buffer seen from the light, to which shaders compare.</summary>
internal sealed unsafe class GlShadowMap(GL gl)
{
    private uint _texture;
    private uint _frame;

    public int Size { get; private set; }

    public void BindForDrawing(int size)
    {
        Prepare(size);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        // Clearing obeys the depth mask, so without this line the old depths would remain if the
        // previous pass had switched depth writing off.
        gl.DepthMask(true);
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    public void BindTexture(int unit)
    {
        // Before the first drawing Size is 0, and a texture of 1x1 is allocated so that the shader
        // has something valid to read. Later the size equals itself and Prepare returns at once.
        Prepare(Math.Max(1, Size));
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
    }

    private void Prepare(int size)
    {
        if (size == Size)
            return;

        Size = size;
        if (_texture == 0)
        {
            _texture = gl.GenTexture();
            _frame = gl.GenFramebuffer();
        }

        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        gl.TexImage2D(
            TextureTarget.Texture2D, 0, InternalFormat.DepthComponent16, (uint)size, (uint)size, 0, PixelFormat.DepthComponent, PixelType.UnsignedShort, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        // A lookup gives 1 where the reference depth is less than or equal to the stored one,
        // otherwise 0.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, _texture, 0);
        // There is no colour attachment, so the framebuffer must neither write nor read colours.
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }
}
