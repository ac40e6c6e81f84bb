/*
 * Carries the match's events and state from the server to clients and passes them on to observers
 * there. Most Target and Rpc calls have a handler of the same name with On in front, which hands
 * the data to Tell, and Tell calls each observer. Other handlers keep a value or feed the rules.
 * State and start time arrive through OnSyncedStateChanging and OnStartTimeChanging, or through
 * FollowServer for a client that joins. The rules must be started before data is synced into them,
 * and the clock set before start handlers run.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Guards;
using Game.Match.Simulation;
using Game.Platform.Preferences;

namespace Game.Match.Flow;

/// <remarks>The calls from the server to clients, and the observers that they notify. Observers may be added and removed meanwhile.</remarks>
public partial class MatchReferee
{
    /// <summary>
    /// Keeps the step from Lobby to Running from counting the same match twice.
    /// </summary>
    private bool _isMatchCounted;

    /// <summary>On clients, how many bots take part.</summary>
    public byte ClientBotCount { get; private set; }

    public void AddObserver(IMatchRefereeObserver observer) => _matchRefereeObservers.Add(observer);

    public void RemoveObserver(IMatchRefereeObserver observer) => _matchRefereeObservers.Remove(observer);

    [TargetCall(Channel = 2)] public partial void TargetInitialData(NetworkConnection connection, MatchInitialStruct data);

    [TargetCall(Channel = 2)] public partial void TargetOnSomeoneDies(NetworkConnection connection, SomeoneDiesStruct data);

    [TargetCall(Channel = 2)] public partial void TargetOnSomeoneDiesDetailed(NetworkConnection connection, SomeoneDiesDetailedStruct data);

    [TargetCall] public partial void TargetOnLocalPlayerGround(NetworkConnection connection);

    [TargetCall(Channel = 2)] public partial void TargetOnTeammateGround(NetworkConnection connection, SomeoneDiesStruct data);

    [TargetCall(Channel = 2)] public partial void TargetOnLocalPlayerRevive(NetworkConnection connection);

    [TargetCall(Channel = 2)] public partial void TargetOnMatchEnded(NetworkConnection connection, MatchEndedStruct data);

    [TargetCall(Channel = 2)] public partial void TargetOnMatchFinished(NetworkConnection connection, MatchFinishedStruct data);

    [TargetCall(Channel = 2)] public partial void TargetOnLegendarySpawned(NetworkConnection connection);

    [TargetCall(Channel = 2)] public partial void TargetOnReconnectAsSpectator(NetworkConnection connection, ReconnectAsSpectatorStruct data);

    [TargetCall] public partial void TargetRuleSync(NetworkConnection connection, string rulesType, byte[] serverData);

    /// <summary>
    /// The new count replaces the old one: after calls with 5 and then 3, ClientBotCount is 3.
    /// </summary>
    [ClientCall(LastsUntil = nameof(RpcSyncNumBots))] public partial void RpcSyncNumBots(byte bots);

    [ClientCall] public partial void RpcRuleSync(string rulesType, byte[] serverData);

    [ClientCall(LastsUntil = nameof(TargetOnLegendarySpawned))] public partial void RpcShowLegendarySpawnVfx(Vector3 location, int respawnTick);

    [ClientCall(Channel = 2)] public partial void RpcUniqueInteraction(UniqueInteractionsStruct interaction);

    /// <summary>On a client, the place where the latest legendary guard appears; null before the first was announced.</summary>
    public Vector3? LegendaryGuardPlace { get; private set; }

    private void OnTargetInitialData(MatchInitialStruct data) => Tell(data, static (observer, data) => observer.OnReceiveInitialData(data));

    private void OnTargetOnSomeoneDies(SomeoneDiesStruct data) => Tell(data, static (observer, data) => observer.OnSomeoneDies(data));

    private void OnTargetOnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data) => Tell(data, static (observer, data) => observer.OnSomeoneDiesDetailed(data));

    /// <summary>
    /// Events without data pass 0 to Tell, whose observers' lambda ignores it.
    /// </summary>
    private void OnTargetOnLocalPlayerGround() => Tell(0, static (observer, _) => observer.OnLocalPlayerGround());

    private void OnTargetOnTeammateGround(SomeoneDiesStruct data) => Tell(data, static (observer, data) => observer.OnTeammateGround(data));

    private void OnTargetOnLocalPlayerRevive() => Tell(0, static (observer, _) => observer.OnLocalPlayerRevive());

    /// <summary>
    /// Passes isServer as false, since this handler runs for a call that a client received.
    /// </summary>
    private void OnTargetOnMatchEnded(MatchEndedStruct data) => Tell(data, static (observer, data) => observer.OnMatchEnded(data, isServer: false));

    private void OnTargetOnMatchFinished(MatchFinishedStruct data) => Tell(data, static (observer, data) => observer.OnMatchFinished(data));

    private void OnTargetOnLegendarySpawned() => Tell(0, static (observer, _) => observer.OnUniqueSpawned());

    private void OnTargetOnReconnectAsSpectator(ReconnectAsSpectatorStruct data) => Tell(data, static (observer, data) => observer.OnReconnectAsSpectator(data));

    private void OnRpcUniqueInteraction(UniqueInteractionsStruct interaction) => Tell(interaction, static (observer, data) => observer.OnUniqueInteractions(data));

    private void OnRpcSyncNumBots(byte bots) => ClientBotCount = bots;

    /// <summary>
    /// Rule data for one client and for all of them is applied in the same way.
    /// </summary>
    private void OnTargetRuleSync(string rulesType, byte[] serverData) => OnRpcRuleSync(rulesType, serverData);

    private void OnRpcRuleSync(string rulesType, byte[] serverData)
    {
        // Where the program is also the server, the data came from its own rules and must not be
        // applied to them again.
        if (IsServer)
            return;

        // The data can arrive before the state change that starts the rules. Without this call,
        // RulesCollection could still be null in the next line.
        StartRules();
        var rules = RulesCollection!.GetRulesComponent(rulesType);
        // Data for a rules type that the collection does not have is dropped.
        if (rules.Exists())
            rules.SyncData(serverData);
    }

    /// <summary>Announces a legendary guard before it appears.</summary>
    private void OnRpcShowLegendarySpawnVfx(Vector3 location, int respawnTick)
    {
        // Set before the checks below, so the place is known even when the ruleset has no effect
        // to show.
        LegendaryGuardPlace = location;
        var config = Core.CurrentRuleset.BotsConfigObject;
        // The handler reads Tick when it runs, not when the call arrives, so a delay before it
        // runs shortens the countdown. With respawnTick 900 and a handler that runs at tick 600,
        // TicksToRespawn is 300.
        if (config.Exists() && config.LegendaryGuardSpawnVfx is var announcement && announcement.Exists())
            AddStartHandler(_ => announcement.Instantiate(location, Quaternion.Identity).GetComponent<GuardUniqueVfxController>()!.TicksToRespawn = respawnTick - Tick);
    }

    private void NotifyChangeState(MatchState oldState, MatchState newState, bool isServer) =>
        Tell((oldState, newState, isServer), static (observer, change) => observer.OnMatchStateChange(change.oldState, change.newState, change.isServer));

    private void NotifyMatchStarted(bool isServer) => Tell(isServer, static (observer, isServer) => observer.OnMatchStartRunning(isServer));

    private void NotifyServerShutdown() => Tell(0, static (observer, _) => observer.OnServerShutdown());

    /// <summary>
    /// Loops over a copy of the list: an observer added during the round first hears the next
    /// event, and one removed during it still hears this one. The lambda is static and gets all it
    /// needs in a tuple, so it captures nothing.
    /// </summary>
    private void Tell<T>(T what, Action<IMatchRefereeObserver, T> how)
    {
        foreach (var observer in _matchRefereeObservers.ToArray())
            Guard.Run(static told => told.how(told.observer, told.what), (how, observer, what));
    }

    /// <summary>A client that joins a match applies the server's state.</summary>
    private void FollowServer()
    {
        // A start time of 0 or less leaves the clock as it is and runs no start handlers.
        if (StartTime.StartTime > 0)
            FollowClock(StartTime);

        // A client that joins in Running has not passed through Lobby, so both states start the
        // rules.
        if (State is MatchState.Lobby or MatchState.Running)
            StartRules();
    }

    private void FollowClock(MatchStartTimeStruct startTime)
    {
        // The tick is refreshed before the handlers run, because they may compute from it, as the
        // legendary guard's countdown does.
        Core.GameLoop.RefreshClientTick(startTime.StartTime);
        RunStartMatchTickHandlers();
    }

    private void StartRules()
    {
        // Makes repeated calls harmless: Lobby, a joining client and each rule sync may all ask
        // for the rules, but existing ones are kept.
        if (RulesCollection == null)
            Core.CurrentRuleset.Initialize();
    }

    private void OnStartTimeChanging(MatchStartTimeStruct startTime)
    {
        // The server does not take its clock from the value that it sends out itself.
        if (!IsServer)
            FollowClock(startTime);
    }

    private void OnSyncedStateChanging(MatchState state)
    {
        // Read before SyncedState is assigned, so that observers get the true old state. A
        // repeated state ends here and notifies nobody.
        var before = State;
        if (state == before)
            return;

        // Observers read the new state when they are notified.
        SyncedState = state;
        // Precedes the notification, so that observers of the Lobby state find the rules started.
        if (state == MatchState.Lobby && !IsServer)
            StartRules();

        NotifyChangeState(before, state, isServer: false);
        // The pattern covers both states, so the flag guards Lobby as well as Running. Lobby then
        // Running adds 1 to the preference, and so does a change straight to Running.
        if (!_isMatchCounted && state is MatchState.Lobby or MatchState.Running)
        {
            _isMatchCounted = true;
            PlayerPreferences.NumberOfMatchesPlayed++;
        }

        // Observers hear of the general state change first, and only then of the start or
        // shutdown.
        if (state == MatchState.Running)
            NotifyMatchStarted(isServer: false);
        else if (state == MatchState.Shutdown)
            NotifyServerShutdown();
    }
}
