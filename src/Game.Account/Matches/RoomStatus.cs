namespace Game.Account.Matches;

/// <summary>The state of a match server's room.</summary>
public enum RoomStatus
{
    Starting,
    Ready,
    Occupied,
    Terminating,
    Terminated,
}
