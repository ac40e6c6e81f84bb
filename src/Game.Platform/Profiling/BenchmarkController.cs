using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Protos.Catalog;

namespace Game.Platform.Profiling;

/// <summary>Reports frame rates to analytics, if the remote settings ask for them: for the menus, single screens and each match.</summary>
/// <remarks>Otherwise all methods do nothing.</remarks>
public sealed partial class BenchmarkController
{
    /// <summary>The marker for everything outside of matches.</summary>
    public const string Metagame = "Metagame";

    private readonly HashSet<string> _segmentMarkers = [];
    private bool _enabled;
    private string _mainMarker = "";

    [Dependency] private partial Merrow Merrow { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private static MerrowRemoteConfiguration Configuration => RemoteConfig.Get<MerrowRemoteConfiguration>(MerrowRemoteConfiguration.Section);

    /// <summary>Follows the remote settings from now on.</summary>
    public void StartMerrow()
    {
        ConfigureMerrow(Configuration);
        RemoteConfig.Changed -= RemoteConfigChanged;
        RemoteConfig.Changed += RemoteConfigChanged;
    }

    /// <summary>Starts the main marker, such as a match, and ends the previous one.</summary>
    public void Begin(string marker)
    {
        if (!_enabled)
            return;

        if (_mainMarker.Length > 0)
            End();

        _mainMarker = marker;
        Merrow.StartMarker(marker);
    }

    public void End()
    {
        if (!_enabled)
            return;

        foreach (var segment in _segmentMarkers)
            Merrow.StopMarker(segment);

        _segmentMarkers.Clear();
        Merrow.StopMarker(_mainMarker);
        _mainMarker = "";
    }

    /// <summary>Starts the marker of a part, such as a screen.</summary>
    /// <param name="context">The name of the part.</param>
    /// <param name="includeMainMarker">Whether to add the name of the main marker, to keep the same part of different matches apart.</param>
    public void BeginSegment(string context, bool includeMainMarker)
    {
        if (_enabled && NameOf(context, includeMainMarker) is var name && _segmentMarkers.Add(name))
            Merrow.StartMarker(name);
    }

    public void EndSegment(string context, bool includeMainMarker)
    {
        if (_enabled && NameOf(context, includeMainMarker) is var name && _segmentMarkers.Remove(name))
            Merrow.StopMarker(name);
    }

    /// <summary>Reports all measurements since the last report.</summary>
    public void SendTechnicalPerformanceTrackingData()
    {
        if (!Merrow.IsConfigured || !_enabled)
            return;

        var data = Merrow.GetOstrelFormattedData();
        if (data.Count > 0)
            Analytics.Send(new TrackingSummary { Markers = { data }, Metadata = { Merrow.GetOstrelFormattedMetadata() } });

        Merrow.ClearData();
    }

    private string NameOf(string context, bool includeMainMarker) => includeMainMarker ? $"{context}-{_mainMarker}" : context;

    private void ConfigureMerrow(MerrowRemoteConfiguration configuration)
    {
        if (Merrow.IsConfigured || !configuration.Enabled)
            return;

        Merrow.Configure(configuration.Loggers, configuration.WarmUpFrames, configuration.MinimumSamples);
        _enabled = true;
    }

    private void RemoteConfigChanged()
    {
        if (Configuration is not { } configuration || configuration.Enabled == _enabled)
            return;

        if (_enabled)
            StopMerrow();
        else
            ConfigureMerrow(configuration);
    }

    private void StopMerrow()
    {
        SendTechnicalPerformanceTrackingData();
        _enabled = false;
    }
}
