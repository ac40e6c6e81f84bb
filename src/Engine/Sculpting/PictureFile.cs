/*
 * Keeps a picture as its side, uncompressed, followed by its pixels in a zlib stream; Read needs
 * the side first to create a texture whose buffer tells how many bytes to expect.
 */
using System.IO.Compression;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Square pictures as they lie on disk, compressed as fast as possible: most of them is clear.</summary>
internal static class PictureFile
{
    public static Texture2D Read(string path)
    {
        using var reader = new BinaryReader(File.OpenRead(path));
        var side = reader.ReadInt32();
        var texture = new Texture2D(side, side) { Filter = TextureFilter.Trilinear, IsCutOut = true };
        using (var pixels = new ZLibStream(reader.BaseStream, CompressionMode.Decompress))
            pixels.ReadExactly(texture.Pixels);

        texture.Changed();
        texture.IsFinished = true;
        return texture;
    }

    public static void Write(BinaryWriter writer, int side, byte[] pixels)
    {
        writer.Write(side);
        // Disposing ends the compressed data but leaves the caller's writer open.
        using var stream = new ZLibStream(writer.BaseStream, CompressionLevel.Fastest, leaveOpen: true);
        stream.Write(pixels);
    }
}
