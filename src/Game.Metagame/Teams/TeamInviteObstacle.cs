namespace Game.Metagame.Teams;

/// <summary>What keeps a player from inviting another one.</summary>
public enum TeamInviteObstacle
{
    None,

    /// <summary>The other one's program does not play with this one.</summary>
    DifferentVersion,

    NotLeader,

    /// <summary>He was invited a moment ago; <see cref="TeamInviteHistory"/> knows for how long.</summary>
    Cooldown,
}
