namespace Game.Match.Flow;

/// <summary>How far a match is.</summary>
public enum MatchState : byte
{
    PreLobby,
    Lobby,
    Running,
    Finish,
    Shutdown,
    Uninitialized,
}
