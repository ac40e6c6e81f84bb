using Engine.Network;

namespace Game.Match.Flow;

/// <remarks>Observers may come and go while they are told.</remarks>
public partial class MatchReferee
{
    [TargetCall(Channel = 2)] public partial void TargetInitialData(NetworkConnection connection, MatchInitialStruct data);

    private void OnTargetInitialData(MatchInitialStruct data)
    {
        foreach (var observer in _matchRefereeObservers.ToArray())
            observer.OnReceiveInitialData(data);
    }

    private void NotifyChangeState(MatchState oldState, MatchState newState, bool isServer)
    {
        foreach (var observer in _matchRefereeObservers.ToArray())
            observer.OnMatchStateChange(oldState, newState, isServer);
    }

    private void NotifyMatchStarted(bool isServer)
    {
        foreach (var observer in _matchRefereeObservers.ToArray())
            observer.OnMatchStartRunning(isServer);
    }
}
