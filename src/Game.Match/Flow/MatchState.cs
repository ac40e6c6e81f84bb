namespace Game.Match.Flow;

/// <summary>The phases of a match, in their order.</summary>
public enum MatchState : byte
{
    PreLobby,
    Lobby,
    Running,
    Finish,
    Shutdown,
    Uninitialized,
}
