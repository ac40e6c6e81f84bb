using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Decodes bitmap files. Callable from any thread.</summary>
public interface IPictureDecoder
{
    /// <summary>Decodes a PNG, JPEG or WebP file, or the first frame of a GIF; null for any other or a huge file.</summary>
    Texture2D? Decode(byte[] file);

    /// <summary>Decodes all frames of a GIF; null for any other file, or if the frames need more than <paramref name="mostBytes"/>.</summary>
    MovingPicture? DecodeFrames(byte[] file, long mostBytes);
}

/// <summary>An animated picture with frames of the same size.</summary>
/// <param name="Seconds">The duration of each frame.</param>
public sealed record MovingPicture(IReadOnlyList<Texture2D> Frames, IReadOnlyList<float> Seconds);
