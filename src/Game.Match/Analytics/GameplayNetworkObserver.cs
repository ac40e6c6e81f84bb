/*
 * Turns callbacks from the network client and the match referee into analytics events. The
 * referee's callback only stores the newest match state; the connection callbacks read it to
 * decide whether to report and to fill in the event. The private records at the end define what
 * each event carries, and most callbacks add the place, network and focus as they are at the
 * moment of sending.
 */
using System.Net.NetworkInformation;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Match.Analytics;

/// <summary>Reports events of a match client's connection, with the state of the match.</summary>
public sealed partial class GameplayNetworkObserver : IGameNetworkClientObserver, IMatchRefereeObserver
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>
    /// Until the referee announces a first state, disconnects and errors are judged and reported
    /// with Uninitialized.
    /// </summary>
    private MatchState _currentMatchState = MatchState.Uninitialized;

    private static string Network => NetworkInterface.GetIsNetworkAvailable() ? "ReachableViaLocalAreaNetwork" : "NotReachable";

    /// <summary>
    /// Built anew for each event, since the match id, mode and region can differ between two
    /// events. The region id fills the Locale parameter.
    /// </summary>
    private MatchPlace Place => new(Analytics.MatchId, Analytics.GameMode, Region.Id);

    public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer) => _currentMatchState = newState;

    public void OnNetworkClientStartConnection(string address) =>
        Analytics.Send(new Connecting(address, PlayerPreferences.AutoRegion, PlayerPreferences.Region, Place));

    public void OnNetworkClientConnect(string address) =>
        Analytics.Send(new Connected(address, PlayerPreferences.AutoRegion, PlayerPreferences.Region, Place));

    /// <summary>Leaving a finished match is normal and not reported.</summary>
    public void OnNetworkClientDisconnect(DisconnectReason reason)
    {
        // This relies on the referee's last state change arriving before the disconnect; otherwise
        // the end of a normal match is judged by the older state.
        if (!_currentMatchState.HasFinished())
            Analytics.Send(new Disconnected(reason, Network, Runtime.Current.IsFocused, _currentMatchState, Place));
    }

    /// <summary>
    /// Unlike a disconnect, an error is reported in any match state, even a finished one.
    /// </summary>
    public void OnNetworkClientError(MatchErrorType error) =>
        Analytics.Send(new Failed(error, Network, Runtime.Current.IsFocused, _currentMatchState, Place));

    /// <summary>The client has joined a match but cannot load its arena.</summary>
    public void OnArenaFailed(string sceneName) => Analytics.Send(new ArenaFailed(sceneName, Network, Runtime.Current.IsFocused, Place));

    /// <summary>
    /// The explicit key keeps "gameMode" in lower case although the record asks for capital keys.
    /// </summary>
    [AnalyticsParameters(HasCapitalKeys = true)]
    private sealed record MatchPlace(string MatchId, [property: AnalyticsKey("gameMode")] string GameMode, string Locale);

    [AnalyticsEvent("ConnectingRoom")]
    private sealed record Connecting([property: AnalyticsKey("RoomUrl")] string RoomUrl, string AutoRegion, string ChosenRegion, MatchPlace Place);

    [AnalyticsEvent("ConnectedInRoom")]
    private sealed record Connected([property: AnalyticsKey("RoomUrl")] string RoomUrl, string AutoRegion, string ChosenRegion, MatchPlace Place);

    [AnalyticsEvent("DisconnectedRoom", HasCapitalKeys = true)]
    private sealed record Disconnected(DisconnectReason Reason, string Network, bool IsForeground, MatchState MatchState, MatchPlace Place);

    [AnalyticsEvent("SceneLoadError", HasCapitalKeys = true)]
    private sealed record ArenaFailed(string SceneName, string Network, bool IsForeground, MatchPlace Place);

    [AnalyticsEvent("NetworkClientError", HasCapitalKeys = true)]
    private sealed record Failed(MatchErrorType ErrorCode, string Network, bool IsForeground, MatchState MatchState, MatchPlace Place);
}
