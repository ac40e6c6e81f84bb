using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Reads pictures of pixels, as the web has them. Any thread may ask.</summary>
public interface IPictureDecoder
{
    /// <summary>The picture in a PNG, JPEG or WebP file, or the first one of a GIF; none if it is no such file, or a huge one.</summary>
    Texture2D? Decode(byte[] file);

    /// <summary>All frames of a GIF; none if it is no such file, or if they took more than so many bytes.</summary>
    MovingPicture? DecodeFrames(byte[] file, long mostBytes);
}

/// <summary>Pictures of the same size that follow on each other.</summary>
/// <param name="Seconds">How long each of them shows.</param>
public sealed record MovingPicture(IReadOnlyList<Texture2D> Frames, IReadOnlyList<float> Seconds);
