using Game.Account.Routes;
using Protos;

namespace Game.Account.SpinWheels;

/// <summary>Spins wheels for prizes.</summary>
[Routes("metagame.liveOpsSpinWheel")]
public interface ISpinWheels
{
    /// <summary>An event in the game has triggered a live-ops action, such as a wheel.</summary>
    static readonly Push<MetagamePush> Triggered = new("liveops.triggering.clientPush");

    /// <summary>Spends a ticket and draws a prize. Idempotent: the same trace id gets the same answer.</summary>
    [Panics] Task<LiveopsSpinWheelAnswer> SpinWheel(LiveopsSpinWheelArgs args);
}
