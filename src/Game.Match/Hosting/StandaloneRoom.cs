/*
 * Keeps the room's status and exit request in memory, and passes each status on to the matchmaker,
 * if there is one, together with the latest match id.
 */
using Game.Account.Matches;

namespace Game.Match.Hosting;

/// <summary>The room of a server that was started without a scheduler.</summary>
/// <param name="matchmaker">Receives the state of the room; null for none.</param>
public sealed class StandaloneRoom(MatchmakerRegistration? matchmaker = null) : IRoomManager
{
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(2);

    private string _matchId = "";

    public bool ShouldExit { get; private set; }

    public string ShouldExitReason { get; private set; } = "";

    public RoomStatus Status { get; private set; }

    /// <summary>
    /// The reason is assigned before the flag, so it is already there when the flag turns true.
    /// </summary>
    public void ScheduleTermination(string reason) => (ShouldExitReason, ShouldExit) = (reason, true);

    public void SetRoomStatus(RoomStatus status)
    {
        Status = status;
        ServerLog.LogInfo("The room is {status}", status);
        var told = matchmaker?.Update(status == RoomStatus.Ready, _matchId);
        // Only the final status waits for the matchmaker, for two seconds at most.
        if (status == RoomStatus.Terminated)
            told?.Wait(LongestFarewell);
    }

    public void UpdateRoomInfo(string matchId)
    {
        _matchId = matchId;
        ServerLog.LogDebug("The room's match is {matchID}", matchId);
    }
}
