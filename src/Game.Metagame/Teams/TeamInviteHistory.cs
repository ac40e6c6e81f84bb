using Game.Platform.Clock;

namespace Game.Metagame.Teams;

/// <summary>Prevents the player from inviting the same friend again and again.
/// After three invitations in quick succession, there is a cooldown.</summary>
public sealed class TeamInviteHistory(SafeClock clock)
{
    private const int WindowSeconds = 15;
    private const int MostAttempts = 3;

    private readonly Dictionary<string, Invite> _invites = [];

    public void InviteFriend(string friendId)
    {
        var now = clock.Now();
        var last = _invites.GetValueOrDefault(friendId);
        var isOver = last == null || now - last.LastAt > WindowSeconds;
        var attempts = isOver ? 1 : last!.Attempts + 1;
        _invites[friendId] = new Invite(attempts, now, attempts >= MostAttempts ? now + WindowSeconds : 0);
    }

    public bool IsInviteOnCooldown(string friendId) => GetInviteCooldownRemainingTime(friendId) > 0;

    /// <summary>The seconds until the player can invite this friend again; 0 if it is possible now.</summary>
    public long GetInviteCooldownRemainingTime(string friendId) => Math.Max(0, (_invites.GetValueOrDefault(friendId)?.MutedUntil ?? 0) - clock.Now());

    private sealed record Invite(int Attempts, long LastAt, long MutedUntil);
}
