namespace Game.Match.Flow;

/// <summary>Follows a match, on the server and on clients.</summary>
public interface IMatchRefereeObserver
{
    void OnMatchStartRunning(bool isServer)
    {
    }

    void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer)
    {
    }

    /// <summary>The local player has entered the running match.</summary>
    void OnReceiveInitialData(MatchInitialStruct data)
    {
    }
}
