namespace Game.Account.Matches;

/// <summary>How far a match server's room is.</summary>
public enum RoomStatus
{
    Starting,
    Ready,
    Occupied,
    Terminating,
    Terminated,
}
