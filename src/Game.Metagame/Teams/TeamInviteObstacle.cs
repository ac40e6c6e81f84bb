namespace Game.Metagame.Teams;

/// <summary>The reason why a player cannot invite a friend to the team.</summary>
public enum TeamInviteObstacle
{
    None,

    /// <summary>The friend's client has an incompatible version.</summary>
    DifferentVersion,

    NotLeader,

    /// <summary>The friend was invited too often. <see cref="TeamInviteHistory"/> knows the remaining time.</summary>
    Cooldown,
}
