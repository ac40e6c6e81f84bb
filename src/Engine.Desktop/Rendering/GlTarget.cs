/*
 * Owns a colour texture that can be drawn to with several samples per pixel and then read, copied
 * or bound. _readFrame draws into the texture itself; with more than one sample, _drawFrame is a
 * second framebuffer with multisampled buffers, otherwise both names are equal. Prepare must come
 * first, then BindForDrawing before drawing. The reading methods call Resolve, which copies the
 * samples into the texture once after each drawing. Finish drops the drawing buffers but keeps the
 * picture, and Dispose frees everything.
 */
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>A framebuffer with several samples per pixel, which are resolved before the picture is read.</summary>
internal sealed unsafe class GlTarget(GL gl) : IDisposable
{
    private uint _samples;
    private uint _color;
    private uint _depth;
    private uint _texture;
    private uint _drawFrame;
    private uint _readFrame;
    private bool _hasDepth;
    /// <summary>
    /// False from the moment samples may be drawn until they are copied into _texture. True at the
    /// start, since there is nothing to copy.
    /// </summary>
    private bool _isResolved = true;
    private bool _hasSmallerCopies;
    private (TextureFilter, TextureWrap) _sampling;

    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>Sets the size and the number of samples; if one of them changes, the content is lost.</summary>
    public void Prepare(int width, int height, int samples, bool hasDepth = true)
    {
        if (width == Width && height == Height && samples == _samples && hasDepth == _hasDepth)
            return;

        // Does nothing the first time, because Width is still 0.
        Dispose();
        (Width, Height, _samples, _hasDepth) = (width, height, (uint)samples, hasDepth);
        _texture = gl.GenTexture();
        // Using the spare unit leaves the textures bound to the other units in place.
        gl.ActiveTexture(TextureUnit.Texture0 + GlProgram.SpareUnit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        (_sampling, _depth) = (default, 0);
        // These are the values that _sampling now holds, so BindTexture applies the settings again
        // only when a texture asks for others.
        GlSampling.Apply(gl, default, default);

        _readFrame = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _readFrame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, _texture, 0);
        _drawFrame = _readFrame;
        // Attach works on the framebuffer bound last. From here on that is _drawFrame, so the
        // depth buffer below lands beside the colour buffer that has the same number of samples.
        if (_samples > 1)
        {
            _drawFrame = gl.GenFramebuffer();
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, _drawFrame);
            _color = Attach(FramebufferAttachment.ColorAttachment0, InternalFormat.Rgba8);
        }

        if (hasDepth)
            _depth = Attach(FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent24);

        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        // The size is already stored at this point, so Dispose can still free the objects after
        // the exception.
        if (status != GLEnum.FramebufferComplete)
            throw new InvalidOperationException($"The graphics driver refuses a picture of {width}x{height}: {status}.");
    }

    public void BindForDrawing()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _drawFrame);
        // With a single framebuffer the drawing goes straight into the texture and needs no copy.
        _isResolved = _drawFrame == _readFrame;
        // The mipmaps show the previous picture from now on.
        _hasSmallerCopies = false;
    }

    public void BindTexture(int unit, RenderTexture texture)
    {
        // Must precede the mipmaps, which are computed from the resolved texture.
        Resolve();
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        if (texture.Filter == TextureFilter.Trilinear && !_hasSmallerCopies)
        {
            gl.GenerateMipmap(TextureTarget.Texture2D);
            _hasSmallerCopies = true;
        }

        if (_sampling == (texture.Filter, texture.Wrap))
            return;

        _sampling = (texture.Filter, texture.Wrap);
        GlSampling.Apply(gl, texture.Filter, texture.Wrap, hasSmallerCopies: true);
    }

    /// <summary>Copies the picture to the window's framebuffer.</summary>
    public void CopyToWindow(int width, int height)
    {
        // OpenGL cannot scale while it resolves samples, so the copy to a window of another size
        // has to start from the resolved texture.
        Resolve();
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _readFrame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, GLEnum.Nearest);
    }

    /// <summary>Copies another picture, and enlarges it if it is smaller.</summary>
    public void TakePicture(GlTarget source)
    {
        // The other target may still have unresolved samples, and those could not be enlarged
        // directly.
        source.Resolve();
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, source._readFrame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _readFrame);
        gl.BlitFramebuffer(0, 0, source.Width, source.Height, 0, 0, Width, Height, ClearBufferMask.ColorBufferBit, GLEnum.Linear);
    }

    public byte[] ReadPixels()
    {
        Resolve();
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _readFrame);
        // Four bytes per pixel, with the bottom row first, as OpenGL delivers them.
        var pixels = new byte[Width * Height * 4];
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        fixed (byte* first = pixels)
            gl.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, first);

        return pixels;
    }

    /// <summary>Frees the buffers that are only needed for drawing and are many times as large as the picture itself.</summary>
    public void Finish()
    {
        if (_drawFrame == _readFrame && _depth == 0)
            return;

        // The samples are about to be deleted, so the picture has to reach the texture first.
        Resolve();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _readFrame);
        // With one sample the depth buffer hangs on _readFrame, and it is detached before it is
        // deleted. With several samples nothing is attached here and the call changes nothing.
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, RenderbufferTarget.Renderbuffer, 0);
        FreeSamples();
    }

    public void Dispose()
    {
        // A width of 0 marks a target without device objects, which makes a second call harmless
        // and lets Prepare build it again.
        if (Width == 0)
            return;

        gl.DeleteTexture(_texture);
        // Must run while _drawFrame and _readFrame can still be told apart, so that a shared
        // framebuffer is deleted only once, below.
        FreeSamples();
        gl.DeleteFramebuffer(_readFrame);
        (Width, Height, _isResolved) = (0, 0, true);
    }

    private void FreeSamples()
    {
        // OpenGL ignores the name 0, so this also holds for a target without depth.
        gl.DeleteRenderbuffer(_depth);
        _depth = 0;
        if (_drawFrame == _readFrame)
            return;

        gl.DeleteFramebuffer(_drawFrame);
        gl.DeleteRenderbuffer(_color);
        _drawFrame = _readFrame;
    }

    private void Resolve()
    {
        if (_isResolved)
            return;

        _isResolved = true;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _drawFrame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _readFrame);
        // Source and destination rectangles are equal, as OpenGL demands when it resolves samples.
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, ClearBufferMask.ColorBufferBit, GLEnum.Nearest);
    }

    /// <summary>
    /// Expects _samples, Width and Height to be set and the receiving framebuffer to be bound.
    /// </summary>
    private uint Attach(FramebufferAttachment attachment, InternalFormat format)
    {
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        if (_samples > 1)
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, _samples, format, (uint)Width, (uint)Height);
        else
            gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, format, (uint)Width, (uint)Height);

        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }
}
