/*
 * Starts the modules in list order and measures how long they take. Initialize stores a stopwatch
 * under each module's name, subscribes to the module and starts it. The module's event leads to
 * OnModuleInitialized, which takes the stopwatch out again and reports its time.
 */
using System.Diagnostics;
using System.Globalization;
using Game.Platform.Logs;

namespace Game.LiveOps.Modules;

/// <summary>Owns the live-ops modules of a session.</summary>
public sealed class LiveOpsSDK(ILogger logger, IAnalyticsWrapper analytics, params IReadOnlyList<ILiveopsModule> modules) : IDisposable
{
    private readonly Dictionary<string, Stopwatch> _initializing = [];
    private readonly Stopwatch _initialization = new();

    /// <summary>
    /// Searches the list on each access; null if no module of this type was passed in.
    /// </summary>
    public IWheelModule? WheelModule => modules.OfType<IWheelModule>().FirstOrDefault();
    public IBlastModule? BlastModule => modules.OfType<IBlastModule>().FirstOrDefault();

    public bool Initialized { get; private set; }

    /// <summary>Initializes the modules one after the other.</summary>
    public void Initialize()
    {
        logger.LogInfo("Initializing sdk");
        analytics.SendEvent("liveops_sdk:sdk_start_initialization");
        _initialization.Start();
        foreach (var module in modules)
        {
            // The stopwatch and the subscription must be in place before the module starts,
            // because a module such as the queue raises its event inside Initialize.
            _initializing.TryAdd(module.ModuleName, Stopwatch.StartNew());
            module.OnInitialize += OnModuleInitialized;
            module.Initialize();
        }
    }

    public void Dispose()
    {
        foreach (var module in modules)
            module.Dispose();
    }

    private void OnModuleInitialized(LiveopsModuleInitializedEventArgs args)
    {
        // Remove hands out the stopwatch and deletes the entry in one step, so a second event with
        // the same name ends here and reports no time.
        if (!_initializing.Remove(args.Name, out var watch))
        {
            logger.LogInfo("module: " + args.Name + " not found on initialization time dictionary");
            analytics.SendEvent("liveops_sdk:module_not_found_on_initialization_list", new() { ["module"] = args.Name });
            return;
        }

        // A module that took 1,250 ms is reported with the time "250".
        analytics.SendEvent("liveops_sdk:time_to_initialize_liveops_module", new() { ["module"] = args.Name, ["time"] = Milliseconds(watch) });
        if (_initializing.Count > 0)
            return;

        _initialization.Stop();
        analytics.SendEvent("liveops_sdk:time_to_initialize_liveops_sdk", new() { ["time"] = Milliseconds(_initialization) });
        Initialized = true;
    }

    /// <summary>The milliseconds within the last second only (0 to 999). The
    /// consumers of these events expect them without the whole seconds.</summary>
    private static string Milliseconds(Stopwatch watch) => watch.Elapsed.Milliseconds.ToString(CultureInfo.InvariantCulture);
}
