using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Network;

/// <summary>Tells the server how late its player hears of things and how far behind that player shows others.</summary>
[Reusable]
public sealed partial class PlayerLatencyController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial NetworkClient NetworkClient { get; }

    private const int SyncDelay = 2000;

    /// <summary>Hits, aims and cooldowns are judged by what a player saw this long ago; who claims more wants to gain by it.</summary>
    private const byte MostBelieved = GameCoreConstants.MaxLagCompensationTicks;

    private ActionScheduler? _syncScheduler;

    /// <summary>Ticks by which the player shows others in the past, as last reported.</summary>
    public byte LerpTicks { get; private set; }

    /// <summary>Ticks from the server to the player, as last reported.</summary>
    public byte TicksLatency { get; private set; }

    public void FixedUpdateLoop()
    {
        // Whoever has died lies there for a while, but his program stands for a spectator.
        if (IsLocalPlayer && NetworkClient.IsConnected)
            _syncScheduler?.Step();
    }

    [ServerCall(Channel = 3)] public partial void CmdRefreshLatency(byte lerpTicks, byte latencyTicks);

    private void OnCmdRefreshLatency(byte lerpTicks, byte latencyTicks)
    {
        LerpTicks = Math.Min(lerpTicks, MostBelieved);
        TicksLatency = Math.Min(latencyTicks, MostBelieved);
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
