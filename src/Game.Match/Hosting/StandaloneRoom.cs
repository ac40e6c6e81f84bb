namespace Game.Match.Hosting;

/// <summary>The room of a server that someone started by hand.</summary>
public sealed class StandaloneRoom : IRoomManager
{
    /// <summary>A match has a place here that nobody has come to.</summary>
    public event Action? Ready;

    public bool ShouldExit { get; private set; }

    public string ShouldExitReason { get; private set; } = "";

    public RoomStatus Status { get; private set; } = RoomStatus.Terminated;

    public void ScheduleTermination(string reason) => (ShouldExit, ShouldExitReason) = (true, reason);

    public void SetRoomStatus(RoomStatus status)
    {
        Status = status;
        ServerLog.LogInfo("The room is {status}", status);
        if (status == RoomStatus.Ready)
            Ready?.Invoke();
    }

    public void UpdateRoomInfo(string matchId) => ServerLog.LogDebug("The room's match is {matchID}", matchId);
}
