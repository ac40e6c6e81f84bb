using System.ComponentModel;
using Game.Platform.Cheats;

namespace Game.Platform.Profiling;

/// <summary>Switches for developers to record the game's performance.</summary>
[DebugPage(DebugPages.Cheats)]
public sealed partial class ProfilingOptions
{
    private const string Profiling = "Profiling";

    [Dependency] private partial ProfilerLogger Logger { get; }

    [Category(Profiling)] public bool ProfileCPU { get => Logger.ProfileCpu; set => Logger.ProfileCpu = value; }
    [Category(Profiling)] public bool RecordHeapUsage { get => Logger.RecordHeapUsage; set => Logger.RecordHeapUsage = value; }
    [Category(Profiling)] public bool RecordFPS { get => Logger.RecordFPS; set => Logger.RecordFPS = value; }

    [Category(Profiling)] public void TakeMemorySnapshot() => Logger.TakeMemorySnapshot();
    [Category(Profiling)] public void RecordNextGC() => Logger.RecordNextGC();
    [Category(Profiling)] public void DeleteAllProfilingFiles() => Logger.DeleteAllFiles();
}
