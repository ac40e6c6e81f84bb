using System.Text;

namespace Game.Platform.Profiling;

/// <summary>Writes every value to a file in the folder of the player's settings, up to a maximum size.</summary>
/// <remarks>
/// The file begins with the number of loggers and their names. A byte 0 is followed by a value of each logger, a byte 1 by the name of a
/// marker that starts or stops.
/// </remarks>
internal sealed class MerrowProfilingStreamer : IMerrowStreamer, IDisposable
{
    private const byte DataByte = 0, MarkerByte = 1;
    private const long MaxFileBytes = 64 << 20;

    private readonly MemoryStream _written = new();
    private readonly BinaryWriter _readingsWriter;
    private FileStream? _file;

    public MerrowProfilingStreamer(IReadOnlyList<IMerrowLogger> loggers)
    {
        _readingsWriter = new BinaryWriter(_written, Encoding.ASCII);
        var folder = Runtime.Current.Options.PersistentFolder;
        try
        {
            Directory.CreateDirectory(folder);
            _file = new FileStream(Path.Combine(folder, "merrow_readings.bin"), FileMode.Create, FileAccess.Write, FileShare.Read);
            Log.Info($"[Merrow] Writing profile results to {folder}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            End(exception.Message);
        }

        RecordDataLayout(loggers);
    }

    public void StartMarker(string marker) => WriteMarker(marker);

    public void StopMarker(string marker) => WriteMarker(marker);

    public void PreMerrowTick() => _readingsWriter.Write(DataByte);

    public void AddFloat(IMerrowLogger logger, float value) => _readingsWriter.Write(value);

    public void PostMerrowTick() => Flush();

    public void Dispose()
    {
        Flush();
        End(null);
    }

    private void RecordDataLayout(IReadOnlyList<IMerrowLogger> loggers)
    {
        _readingsWriter.Write(loggers.Count);
        foreach (var logger in loggers)
            _readingsWriter.Write(logger.GetType().Name);
    }

    private void WriteMarker(string marker)
    {
        _readingsWriter.Write(MarkerByte);
        _readingsWriter.Write(marker);
    }

    private void Flush()
    {
        try
        {
            if (_file != null)
                _written.WriteTo(_file);

            if (_file?.Position > MaxFileBytes)
                End("it is full.");
        }
        catch (IOException exception)
        {
            End(exception.Message);
        }

        _written.SetLength(0);
    }

    private void End(string? reason)
    {
        if (reason != null)
            Log.Warning($"The file of the profiler's readings ends: {reason}");

        try
        {
            _file?.Dispose();
        }
        catch (IOException)
        {
            // The disk is full. The last values are lost, which the log has reported already.
        }

        _file = null;
    }
}
