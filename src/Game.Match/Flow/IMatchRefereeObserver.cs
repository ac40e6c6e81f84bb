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

    /// <summary>The match is decided.</summary>
    void OnMatchFinished(MatchFinishedStruct data)
    {
    }

    /// <summary>The match is over for the local player.</summary>
    void OnMatchEnded(MatchEndedStruct data, bool isServer)
    {
    }

    /// <summary>The local player has entered the running match.</summary>
    void OnReceiveInitialData(MatchInitialStruct data)
    {
    }

    /// <summary>A player got or dropped a unique weapon.</summary>
    void OnUniqueInteractions(UniqueInteractionsStruct data)
    {
    }

    void OnSomeoneDies(SomeoneDiesStruct data)
    {
    }

    /// <summary>The local player killed or was killed.</summary>
    void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
    }

    void OnServerShutdown()
    {
    }

    /// <summary>The local player was knocked down.</summary>
    void OnLocalPlayerGround()
    {
    }

    void OnTeammateGround(SomeoneDiesStruct data)
    {
    }

    void OnLocalPlayerRevive()
    {
    }

    /// <summary>A legendary guard has appeared.</summary>
    void OnUniqueSpawned()
    {
    }

    /// <summary>The local player reconnected to a match in which their character is dead.</summary>
    void OnReconnectAsSpectator(ReconnectAsSpectatorStruct data)
    {
    }
}
