namespace Game.Match.Hosting;

/// <summary>How far a server's room is.</summary>
public enum RoomStatus
{
    Ready,
    Occupied,
    Terminating,
    Terminated,
}

/// <summary>Whoever started this server: hears how its room is, and may ask it to end.</summary>
public interface IRoomManager
{
    /// <summary>The server has to end once no match runs.</summary>
    bool ShouldExit { get; }

    string ShouldExitReason { get; }

    void ScheduleTermination(string reason);

    void SetRoomStatus(RoomStatus status);

    void UpdateRoomInfo(string matchId);
}
