using System.ComponentModel;
using Game.Platform.Cheats;

namespace Game.Platform.Profiling;

/// <summary>Lets developers follow the profiler's readings frame by frame, also where the makers have not asked for any.</summary>
[DebugPage(DebugPages.Cheats)]
public sealed partial class MerrowDevelopmentTools : IDisposable
{
    private const string Profiling = "Profiling";

    [Dependency] private partial Merrow Merrow { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    private MerrowProfilingStreamer? _file;
    private MerrowDebugStreamer? _panel;

    /// <summary>Writes them into merrow_readings.bin beside the player's settings.</summary>
    [Category(Profiling)]
    public bool RecordReadings
    {
        get => _file != null;
        set
        {
            if (value == RecordReadings)
                return;

            if (value)
            {
                ReadAll();
                Merrow.Add(_file = new MerrowProfilingStreamer(Merrow.Loggers));
            }
            else
            {
                Dispose();
            }
        }
    }

    /// <summary>Shows them over everything else.</summary>
    [Category(Profiling)]
    public bool ShowReadings
    {
        get => _panel.Exists();
        set
        {
            if (value == ShowReadings)
                return;

            if (value)
            {
                ReadAll();
                _panel = Assets.Load<MerrowDebugStreamer>()!.SceneObject.Instantiate().GetComponent<MerrowDebugStreamer>()!;
                _panel.SceneObject.KeepAcrossScenes();
            }
            else
            {
                _panel!.SceneObject.DestroyNow();
            }
        }
    }

    public void Dispose()
    {
        if (_file == null)
            return;

        Merrow.Remove(_file);
        _file.Dispose();
        _file = null;
    }

    private void ReadAll() =>
        Merrow.Configure(Classes.With<MerrowLoggerAttribute>().Select(static logger => new LoggerData { Logger = logger.Key }), warmUpFrames: 0, minimumSamples: 0);
}
