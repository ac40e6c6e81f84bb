using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Network;

/// <summary>Reports to the server the latency of its player, and by how many ticks the player sees others in the past.</summary>
[Reusable]
public sealed partial class PlayerLatencyController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial NetworkClient NetworkClient { get; }

    private const int SyncDelay = 2000;

    /// <summary>
    /// The highest accepted value in ticks. Hits, aims and cooldowns are judged
    /// by the past that a player saw, so a higher claim would be an advantage.
    /// </summary>
    private const byte MostTicksAccepted = GameCoreConstants.MaxLagCompensationTicks;

    private ActionScheduler? _syncScheduler;

    /// <summary>Ticks by which the player sees others in the past, as last reported.</summary>
    public byte LerpTicks { get; private set; }

    /// <summary>Ticks from the server to the player, as last reported.</summary>
    public byte TicksLatency { get; private set; }

    public void FixedUpdateLoop()
    {
        // The body of a dead player stays for a while, but is no longer the local player: the client then controls a spectator.
        if (IsLocalPlayer && NetworkClient.IsConnected)
            _syncScheduler?.Step();
    }

    [ServerCall(Channel = 3)] public partial void CmdRefreshLatency(byte lerpTicks, byte latencyTicks);

    private void OnCmdRefreshLatency(byte lerpTicks, byte latencyTicks)
    {
        LerpTicks = Math.Min(lerpTicks, MostTicksAccepted);
        TicksLatency = Math.Min(latencyTicks, MostTicksAccepted);
    }

    protected override void StartCallback() => Enabled = IsLocalPlayer;

    protected override void StartLocalPlayerCallback()
    {
        Enabled = true;
        if (!IsServer)
            _syncScheduler = new ActionScheduler(SyncDelay, Report, 0, -1);
    }

    private void Report() => CmdRefreshLatency((byte)Math.Min(byte.MaxValue, Lerp), (byte)Math.Min(byte.MaxValue, LatencyTicks));
}
