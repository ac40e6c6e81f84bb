using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>
/// Stores the result of a long calculation on disk. Results that came with the program lie beside it, all others in the cache folder.
/// </summary>
/// <remarks>A damaged file counts as missing. Results for an older text, or of another build of the engine, are deleted.</remarks>
internal sealed class MadeFile
{
    private const int DigitsOfHash = 24;

    private static readonly byte[] EngineVersion = typeof(MadeFile).Module.ModuleVersionId.ToByteArray();

    private readonly RuntimeOptions _options;
    private readonly string _name;
    private readonly string _file;
    private volatile bool _isDamaged;

    /// <param name="kind">The folder for results of this kind.</param>
    /// <param name="text">All data on which the result depends.</param>
    public MadeFile(RuntimeOptions options, string kind, string name, ReadOnlySpan<byte> text)
    {
        (_options, _name) = (options, name);
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(EngineVersion);
        hash.AppendData(text);
        _file = Path.Combine(kind, $"{name}-{Convert.ToHexStringLower(hash.GetHashAndReset())[..DigitsOfHash]}");
    }

    /// <summary>Whether the file exists and has not turned out to be damaged.</summary>
    public bool Exists => !_isDamaged && Paths.Any(File.Exists);

    private IEnumerable<string> Paths => [Path.Combine(_options.MadeFolder, _file), Path.Combine(_options.CacheFolder, _file)];

    /// <summary>Reads the stored result; null when there is none.</summary>
    public T? TryRead<T>(Func<string, T> read)
        where T : class
    {
        foreach (var path in Paths)
        {
            try
            {
                if (File.Exists(path))
                    return read(path);
            }
            catch (Exception exception) when (exception is IOException or InvalidDataException or OverflowException or ArgumentException or UnauthorizedAccessException)
            {
                Log.Warning($"{path} is damaged: {exception.Message}");
                _isDamaged = true;
            }
        }

        return null;
    }

    public void Write(Action<BinaryWriter> write)
    {
        var path = Path.Combine(_options.CacheFolder, _file);
        try
        {
            var folder = Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            var names = $"{_name}-{new string('?', DigitsOfHash)}*";

            // Hidden ones are drafts, which stay if a program ends while it writes.
            foreach (var outdated in folder.GetFiles(names).Concat(folder.GetFiles($".{names}").Where(IsAbandoned)))
                outdated.Delete();

            AtomicFile.Write(path, stream =>
            {
                using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
                write(writer);
            });
            _isDamaged = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell($"What was made of {_name}", path, exception);
        }
    }

    /// <summary>Whether no program is writing the draft any more.</summary>
    private static bool IsAbandoned(FileInfo draft)
    {
        try
        {
            using var _ = draft.Open(FileMode.Open, FileAccess.Write, FileShare.None);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
