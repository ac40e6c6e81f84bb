using Game.Account.Matches;

namespace Game.Match.Hosting;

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
