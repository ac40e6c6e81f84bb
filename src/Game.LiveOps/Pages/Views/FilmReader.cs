using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;

namespace Game.LiveOps.Pages;

/// <summary>Decodes a video in an endless loop with the external program ffmpeg, if it is installed.</summary>
internal sealed class FilmReader : IDisposable
{
    private const string Program = "ffmpeg";

    /// <summary>The allowed file formats. Playlist formats are excluded, as they can refer to other addresses.</summary>
    private const string Formats = "mov,mp4,m4a,3gp,3g2,mj2,matroska,webm,avi,ogg,mpeg,mpegts,gif";

    private readonly Process _process;
    private readonly Lock _lock = new();
    private byte[] _arriving;
    private byte[] _complete;
    private bool _isNew;

    private FilmReader(Process process, int bytesOfFrame)
    {
        (_process, _arriving, _complete) = (process, new byte[bytesOfFrame], new byte[bytesOfFrame]);
        new Thread(Read) { IsBackground = true, Name = "Film" }.Start();
    }

    public static bool IsInstalled { get; } =
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(static folder => folder.Length > 0 && File.Exists(Path.Combine(folder, OperatingSystem.IsWindows() ? Program + ".exe" : Program)));

    /// <summary>Starts decoding a video; null if ffmpeg cannot be started.</summary>
    public static FilmReader? Start(string file, int width, int height, int framesPerSecond)
    {
        var size = string.Create(CultureInfo.InvariantCulture, $"{width}:{height}");
        var start = new ProcessStartInfo(Program)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,
            ArgumentList =
            {
                "-v", "quiet", "-nostdin", "-threads", "1", "-protocol_whitelist", "file", "-format_whitelist", Formats, "-re", "-stream_loop", "-1", "-i", "file:" + file,
                "-an", "-sn", "-dn", "-vf", $"fps={framesPerSecond},scale={size}:force_original_aspect_ratio=increase,crop={size}", "-f", "rawvideo", "-pix_fmt", "rgba", "pipe:1",
            },
        };
        try
        {
            return Process.Start(start) is { } process ? new FilmReader(process, width * height * 4) : null;
        }
        catch (Win32Exception exception)
        {
            Log.Warning($"There is no film: {exception.Message}");
            return null;
        }
    }

    /// <summary>Passes on the latest frame, beginning with its top row. Returns false if it was already taken.</summary>
    public bool TryTake(Action<byte[]> show)
    {
        lock (_lock)
        {
            if (!_isNew)
                return false;

            _isNew = false;
            show(_complete);
            return true;
        }
    }

    public void Dispose()
    {
        try
        {
            _process.Kill();
        }
        catch (InvalidOperationException)
        {
            // The process has already ended.
        }
    }

    private void Read()
    {
        using var process = _process;
        try
        {
            while (process.StandardOutput.BaseStream.ReadAtLeast(_arriving, _arriving.Length, throwOnEndOfStream: false) == _arriving.Length)
            {
                lock (_lock)
                    (_arriving, _complete, _isNew) = (_complete, _arriving, true);
            }
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException)
        {
            // The page was closed.
        }
    }
}
