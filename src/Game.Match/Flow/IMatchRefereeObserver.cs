namespace Game.Match.Flow;

/// <summary>Follows a match, on the server and on clients. A host receives the calls of both, those of the client first.</summary>
public interface IMatchRefereeObserver
{
    void OnMatchStartRunning(bool isServer)
    {
    }

    void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer)
    {
    }

    /// <summary>Called when the match is decided.</summary>
    void OnMatchFinished(MatchFinishedStruct data)
    {
    }

    /// <summary>Called when the match is over for the local player.</summary>
    void OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
    }

    /// <summary>Called when the local player has entered the running match.</summary>
    void OnReceiveInitialData(MatchInitialStruct data)
    {
    }

    /// <summary>Called when a player got or dropped a unique weapon.</summary>
    void OnUniqueInteractions(UniqueInteractionsStruct data)
    {
    }

    void OnSomeoneDies(SomeoneDiesStruct data)
    {
    }

    /// <summary>Called when the local player killed or was killed.</summary>
    void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
    }

    void OnServerShutdown()
    {
    }

    /// <summary>Called when the local player was knocked down.</summary>
    void OnLocalPlayerGround()
    {
    }

    void OnTeammateGround(SomeoneDiesStruct data)
    {
    }

    void OnLocalPlayerRevive()
    {
    }

    /// <summary>Called when a legendary guard has appeared.</summary>
    void OnUniqueSpawned()
    {
    }

    /// <summary>Called when the local player reconnected to a match in which their character is dead.</summary>
    void OnReconnectAsSpectator(ReconnectAsSpectatorStruct data)
    {
    }
}
