/*
 * Serves the files of one packed file through a handle that stays open until disposal. The
 * constructor reads and verifies the header and the index, and turns every failure there into an
 * InvalidDataException. After that the index stays in memory, and each read fetches one file's
 * stored bytes at its own offset, expands them if needed and compares the checksum of the content.
 */
using System.IO.Compression;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>A bundle that is one packed file. Opening it reads the index; the checksum of each file is checked when it is read.</summary>
internal sealed class PackFiles : IBundleFiles
{
    private readonly SafeFileHandle _handle;
    private readonly Dictionary<string, PackedFile> _files;

    public PackFiles(string path)
    {
        _handle = File.OpenHandle(path, share: FileShare.Read | FileShare.Delete, options: FileOptions.RandomAccess);
        try
        {
            _files = ReadIndex();
        }
        catch (Exception exception)
        {
            // No caller gets an object to dispose when the constructor throws, so the handle is
            // closed here.
            _handle.Dispose();
            throw new InvalidDataException($"{path} is of no use. {(exception as InvalidDataException)?.Message ?? "Its index is damaged."}", exception);
        }
    }

    public IReadOnlyCollection<string> Paths => _files.Keys;

    /// <summary>Identifies the build of the bundle.</summary>
    public uint IndexChecksum { get; private set; }

    public bool Has(string path) => _files.ContainsKey(path);

    /// <summary>
    /// The index checksum fills the upper 32 bits and the file's own the lower, so a different
    /// index changes every stamp. It is never null, and an unknown path throws.
    /// </summary>
    public long? Stamp(string path) => (long)IndexChecksum << 32 | _files[path].Checksum;

    public byte[] Read(string path)
    {
        var file = _files[path];
        var stored = ReadAt(file.Start, file.StoredLength);
        var content = file.IsCompressed ? Expand(stored, file.Length) : stored;
        return Checksum.Of(content) == file.Checksum ? content : throw new InvalidDataException($"{path} is damaged.");
    }

    public void Dispose() => _handle.Dispose();

    private Dictionary<string, PackedFile> ReadIndex()
    {
        using var header = new BinaryReader(new MemoryStream(ReadAt(0, PackFormat.HeaderLength)));
        if (header.ReadUInt32() != PackFormat.Mark)
            throw new InvalidDataException("It is no bundle.");

        if (header.ReadInt32() is var version && version != PackFormat.Version)
            throw new InvalidDataException($"Its format {version} is unknown.");

        var indexLength = header.ReadInt32();
        IndexChecksum = header.ReadUInt32();
        var length = RandomAccess.GetLength(_handle);
        if (header.ReadInt64() is var expected && expected != length)
            throw new InvalidDataException($"It has {length} bytes instead of {expected}.");

        if (indexLength < 4 || indexLength > length - PackFormat.HeaderLength)
            throw new InvalidDataException("Its index is damaged.");

        var bytes = ReadAt(PackFormat.HeaderLength, indexLength);
        if (Checksum.Of(bytes) != IndexChecksum)
            throw new InvalidDataException("Its index is damaged.");

        using var index = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        var count = index.ReadInt32();
        // An entry takes at least 13 bytes: one for the length of the path and three numbers of
        // four. An index of 30 bytes thus reserves room for at most 2 entries, whatever count it
        // claims.
        var files = new Dictionary<string, PackedFile>(Math.Clamp(count, 0, indexLength / 13), StringComparer.Ordinal);
        var start = (long)PackFormat.HeaderLength + indexLength;
        for (var i = 0; i < count; i++)
        {
            var file = new PackedFile(index.ReadString(), start, index.ReadInt32(), index.ReadInt32(), index.ReadUInt32());
            // Entries hold no offsets; each file begins where the one before it ends, so their
            // order matters. Advancing before the check makes it test the file's end.
            start += file.StoredLength;
            if (file.StoredLength < 0 || file.Length is < 0 or > PackFormat.LongestFile || file.StoredLength > file.Length || start > length)
                throw new InvalidDataException("Its index is damaged.");

            // A path that occurs twice throws here, which the constructor reports as a damaged
            // index.
            files.Add(file.Path, file);
        }

        return files;
    }

    private byte[] ReadAt(long start, int length)
    {
        var bytes = new byte[length];
        // One read may return fewer bytes than asked for, so it repeats until the array is full.
        for (var done = 0; done < length;)
        {
            var read = RandomAccess.Read(_handle, bytes.AsSpan(done), start + done);
            if (read == 0)
                throw new InvalidDataException("It ends too early.");

            done += read;
        }

        return bytes;
    }

    private static byte[] Expand(byte[] stored, int length)
    {
        var content = new byte[length];
        using var deflate = new DeflateStream(new MemoryStream(stored), CompressionMode.Decompress);
        try
        {
            deflate.ReadExactly(content);
        }
        catch (EndOfStreamException exception)
        {
            throw new InvalidDataException("A file in it is damaged.", exception);
        }

        return content;
    }
}
