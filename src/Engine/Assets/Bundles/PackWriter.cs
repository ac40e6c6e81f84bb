/*
 * Compresses and checksums the files of a folder in parallel, builds the index from the results,
 * then writes header, index and contents through AtomicFile. Position ties the parts together:
 * paths[i], contents[i], the i-th index entry and the i-th stored block belong to the same file.
 * The index holds no start offsets, so a file's place follows from the stored lengths before it.
 */
using System.IO.Compression;
using System.Text;

namespace Engine;

/// <summary>Packs a folder into one bundle file.</summary>
public static class PackWriter
{
    /// <summary>
    /// Writes the bundle and returns the number of files in it. An existing bundle is replaced only after the new one is complete.
    /// </summary>
    public static int Write(string folder, string target)
    {
        using var source = new FolderFiles(folder);
        var paths = source.Paths.ToArray();
        var contents = new (byte[] Stored, int Length, uint Checksum)[paths.Length];
        // Each pass fills only its own slot, so the array needs no lock, but source.Read runs on
        // several threads at once.
        Parallel.For(0, paths.Length, i =>
        {
            var bytes = source.Read(paths[i]);
            var small = Compress(bytes);
            // Equal lengths must mean uncompressed, as PackedFile.IsCompressed compares them: 100
            // bytes that deflate to 100 or 105 are stored as they are.
            contents[i] = (small.Length < bytes.Length ? small : bytes, bytes.Length, Checksum.Of(bytes));
        });

        var index = WriteIndex(paths, contents);
        AtomicFile.Write(target, stream =>
        {
            using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
            writer.Write(PackFormat.Mark);
            writer.Write(PackFormat.Version);
            writer.Write(index.Length);
            writer.Write(Checksum.Of(index));
            writer.Write(PackFormat.HeaderLength + index.Length + contents.Sum(static content => (long)content.Stored.Length));
            writer.Write(index);
            foreach (var (stored, _, _) in contents)
                writer.Write(stored);
        });
        return paths.Length;
    }

    private static byte[] WriteIndex(string[] paths, (byte[] Stored, int Length, uint Checksum)[] contents)
    {
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory, Encoding.UTF8);
        writer.Write(paths.Length);
        for (var i = 0; i < paths.Length; i++)
        {
            writer.Write(paths[i]);
            writer.Write(contents[i].Stored.Length);
            writer.Write(contents[i].Length);
            writer.Write(contents[i].Checksum);
        }

        return memory.ToArray();
    }

    private static byte[] Compress(byte[] bytes)
    {
        using var memory = new MemoryStream();
        // Disposing the deflate stream writes its last block, so this must end before ToArray.
        using (var deflate = new DeflateStream(memory, CompressionLevel.Optimal))
            deflate.Write(bytes);

        return memory.ToArray();
    }
}
