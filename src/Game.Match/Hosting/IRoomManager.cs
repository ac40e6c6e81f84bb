using Game.Account.Matches;

namespace Game.Match.Hosting;

/// <summary>The scheduler that started this server: receives the state of the room, and may ask the server to exit.</summary>
public interface IRoomManager
{
    /// <summary>Whether the server has to exit once no match runs.</summary>
    bool ShouldExit { get; }

    string ShouldExitReason { get; }

    void ScheduleTermination(string reason);

    void SetRoomStatus(RoomStatus status);

    void UpdateRoomInfo(string matchId);
}
