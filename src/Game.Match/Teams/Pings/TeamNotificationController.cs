using Game.Match.Input;

namespace Game.Match.Teams;

/// <summary>A teammate's mark, which disappears after a few seconds.</summary>
public sealed partial class TeamNotificationController : Behaviour
{
    public NotifyTeamType Type { get; private set; }

    /// <summary>The network id of the player who has set the mark.</summary>
    public uint CreatorNetId { get; private set; }

    /// <summary>Remaining duration in fixed steps of the engine.</summary>
    public short TicksDuration { get; private set; }

    public void Setup(uint creatorNetId, NotifyTeamType notifyType, short ticksDuration) =>
        (CreatorNetId, Type, TicksDuration) = (creatorNetId, notifyType, ticksDuration);

    /// <summary>Removes the mark in the next step.</summary>
    public void Invalidate() => TicksDuration = 0;

    protected override void FixedUpdate()
    {
        if (--TicksDuration <= 0)
            SceneObject.Destroy();
    }
}
