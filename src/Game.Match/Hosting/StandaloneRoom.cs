namespace Game.Match.Hosting;

/// <summary>The room of a server that someone started by hand.</summary>
public sealed class StandaloneRoom : IRoomManager
{
    public bool ShouldExit { get; private set; }

    public string ShouldExitReason { get; private set; } = "";

    public RoomStatus Status { get; private set; } = RoomStatus.Terminated;

    public void ScheduleTermination(string reason) => (ShouldExit, ShouldExitReason) = (true, reason);

    public void SetRoomStatus(RoomStatus status)
    {
        Status = status;
        ServerLog.LogInfo("The room is {status}", status);
    }

    public void UpdateRoomInfo(string matchId) => ServerLog.LogDebug("The room's match is {matchID}", matchId);
}
