using System.ComponentModel;
using Game.Platform.Cheats;

namespace Game.Platform.Profiling;

/// <summary>Shows or records the profiler's values in each frame for developers, even if the remote settings do not ask for any.</summary>
[DebugPage(DebugPages.Cheats)]
public sealed partial class MerrowDevelopmentTools : IDisposable
{
    private const string Profiling = "Profiling";

    [Dependency] private partial Merrow Merrow { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    private MerrowProfilingStreamer? _file;
    private MerrowDebugStreamer? _view;

    /// <summary>Writes the values to merrow_readings.bin in the folder of the player's settings.</summary>
    [Category(Profiling)]
    public bool RecordReadings
    {
        get => _file != null;
        set
        {
            Dispose();
            if (value)
                Merrow.Add(_file = new MerrowProfilingStreamer(ReadAll()));

            Show(ShowReadings);
        }
    }

    /// <summary>Shows the values on top of everything else.</summary>
    [Category(Profiling)]
    public bool ShowReadings
    {
        get => _view.Exists() && _view.IsShown;
        set => Show(value);
    }

    public void Dispose()
    {
        if (_file == null)
            return;

        Merrow.Remove(_file);
        _file.Dispose();
        _file = null;
    }

    private void Show(bool isShown)
    {
        if (!isShown && !RecordReadings)
        {
            if (_view.Exists())
                _view.SceneObject.DestroyNow();

            return;
        }

        ReadAll();
        if (!_view.Exists())
        {
            _view = Assets.Load<MerrowDebugStreamer>()!.SceneObject.Instantiate().GetComponent<MerrowDebugStreamer>()!;
            _view.SceneObject.KeepAcrossScenes();
        }

        (_view.IsShown, _view.IsRecording) = (isShown, RecordReadings);
    }

    private IReadOnlyList<IMerrowLogger> ReadAll()
    {
        Merrow.Configure(Classes.With<MerrowLoggerAttribute>().Select(static logger => new LoggerData { Logger = logger.Key }), warmUpFrames: 0, minimumSamples: 0);
        return Merrow.Loggers;
    }
}
