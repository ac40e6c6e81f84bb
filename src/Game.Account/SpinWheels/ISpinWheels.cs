using Game.Account.Routes;
using Protos;

namespace Game.Account.SpinWheels;

/// <summary>Turns wheels of prizes.</summary>
[Routes("metagame.liveOpsSpinWheel")]
public interface ISpinWheels
{
    /// <summary>Something that the player did has triggered an action.</summary>
    static readonly Push<MetagamePush> Triggered = new("liveops.triggering.clientPush");

    /// <summary>Spends a ticket, and draws a prize for it. The same trace id gets the same answer.</summary>
    [Panics] Task<LiveopsSpinWheelAnswer> SpinWheel(LiveopsSpinWheelArgs args);
}
