/*
 * Loads the build's data in Awake and compares its build number with the one that the previous run
 * stored. Awake keeps the old number in memory before it overwrites the preference, so the static
 * properties can report it for the rest of the run. They go through Instance and give null, an
 * empty string or false while there is no instance or no data.
 */
using Game.Platform.Modules;
using Game.Platform.Reporting;

namespace Game.Platform.Device;

/// <summary>The running build, and whether this is its first run.</summary>
public sealed partial class BuildInfo : AutoCreateManager<BuildInfo>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial PreferenceStore Preferences { get; }

    private const string LastRunKey = "LastRunBuildNumber";

    private BuildInfoData? _data;
    private string _lastRunBuildNumber = "";

    /// <summary>The data from the build's file; none if the build has no file.</summary>
    public static BuildInfoData? Data
    {
        get
        {
            var instance = Instance;
            return instance.Exists() ? instance._data : null;
        }
    }

    public static string BuildNumber => Data?.BuildNumber ?? "";
    public static string AppVersion => Data?.AppVersion ?? "";

    /// <summary>The build number of the previous run.</summary>
    public static string LastRunBuildNumber
    {
        get
        {
            var instance = Instance;
            return instance.Exists() ? instance._lastRunBuildNumber : "";
        }
    }

    public static bool HasBuildNumberChanged => Data != null && BuildNumber != LastRunBuildNumber;

    protected override void Awake()
    {
        base.Awake();
        // Without the text, the stored number stays untouched, so a later build that has it still
        // compares with the last known one.
        if (Assets.LoadText("BuildInfo") is not { } text)
            return;

        _data = BuildInfoData.Load(text);
        Log.Info(_data.ToString());
        _lastRunBuildNumber = Preferences.GetString(LastRunKey);
        Log.Info("Last run build number: " + _lastRunBuildNumber);
        Preferences.SetString(LastRunKey, _data.BuildNumber);
        Preferences.Save();
        // With 41 stored and 42 loaded, this sends 41; the next start of 42 sends nothing.
        if (_data.BuildNumber != _lastRunBuildNumber)
            Analytics.Send(new AppUpdate(_lastRunBuildNumber));
    }

    /// <param name="OldVersion">Empty at the first start.</param>
    [AnalyticsEvent("AppUpdate", IsTechnical = true, HasCapitalKeys = true)]
    private sealed record AppUpdate(string OldVersion);
}
