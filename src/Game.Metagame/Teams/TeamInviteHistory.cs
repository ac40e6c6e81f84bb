using Game.Platform.Clock;

namespace Game.Metagame.Teams;

/// <summary>Keeps the player from inviting somebody over and over: the third time within a few seconds is the last for a while.</summary>
public sealed class TeamInviteHistory(SafeClock clock)
{
    private const int Window = 15;
    private const int MostAttempts = 3;

    private readonly Dictionary<string, Invite> _invites = [];

    public void InviteFriend(string friendId)
    {
        var now = clock.Now();
        var last = _invites.GetValueOrDefault(friendId);
        var isOver = last == null || now - last.LastAt > Window;
        var attempts = isOver ? 1 : last!.Attempts + 1;
        _invites[friendId] = new Invite(attempts, now, attempts >= MostAttempts ? now + Window : 0);
    }

    public bool IsInviteOnCooldown(string friendId) => GetInviteCooldownRemainingTime(friendId) > 0;

    /// <summary>In seconds.</summary>
    public long GetInviteCooldownRemainingTime(string friendId) => Math.Max(0, (_invites.GetValueOrDefault(friendId)?.MutedUntil ?? 0) - clock.Now());

    private sealed record Invite(int Attempts, long LastAt, long MutedUntil);
}
