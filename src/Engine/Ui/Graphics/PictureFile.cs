using System.IO.Compression;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// The file format of rendered pictures. They use the fastest compression, which suffices because large parts are transparent.
/// </summary>
internal static class PictureFile
{
    public static Sprite Read(string path)
    {
        using var reader = new BinaryReader(File.OpenRead(path));
        var texture = new Texture2D(reader.ReadUInt16(), reader.ReadUInt16()) { Filter = TextureFilter.Trilinear, IsCutOut = true };
        var place = new Rect(reader.ReadUInt16(), reader.ReadUInt16(), reader.ReadUInt16(), reader.ReadUInt16());
        using (var pixels = new ZLibStream(reader.BaseStream, CompressionMode.Decompress))
            pixels.ReadExactly(texture.Pixels);

        texture.Changed();
        texture.IsFinished = true;
        return new Sprite(texture, place);
    }

    /// <param name="place">The part of the texture that contains the picture.</param>
    public static void Write(BinaryWriter writer, Texture texture, Rect place, byte[] pixels)
    {
        foreach (var number in (ReadOnlySpan<float>)[texture.Width, texture.Height, place.X, place.Y, place.Width, place.Height])
            writer.Write((ushort)number);

        using var stream = new ZLibStream(writer.BaseStream, CompressionLevel.Fastest, leaveOpen: true);
        stream.Write(pixels);
    }
}
