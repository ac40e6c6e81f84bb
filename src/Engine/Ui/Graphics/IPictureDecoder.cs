using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Reads pictures of pixels, as the web has them.</summary>
public interface IPictureDecoder
{
    /// <summary>The picture in a PNG, JPEG or WebP file; none if it is no such file, or a huge one. Any thread may ask.</summary>
    Texture2D? Decode(byte[] file);
}
