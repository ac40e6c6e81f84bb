using Game.Match.Input;

namespace Game.Match.Teams;

/// <summary>What a team-mate points out, for a few seconds.</summary>
public sealed partial class TeamNotificationController : Behaviour
{
    public NotifyTeamType Type { get; private set; }

    /// <summary>Who points it out.</summary>
    public uint CreatorNetId { get; private set; }

    /// <summary>What is left, in steps of the engine.</summary>
    public short TicksDuration { get; private set; }

    public void Setup(uint creatorNetId, NotifyTeamType notifyType, short ticksDuration) =>
        (CreatorNetId, Type, TicksDuration) = (creatorNetId, notifyType, ticksDuration);

    /// <summary>Lets it go with the next step.</summary>
    public void Invalidate() => TicksDuration = 0;

    protected override void FixedUpdate()
    {
        if (--TicksDuration <= 0)
            SceneObject.Destroy();
    }
}
