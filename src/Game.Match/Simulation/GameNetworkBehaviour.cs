using Engine.Network;
using Game.Match.Flow;

namespace Game.Match.Simulation;

/// <summary>A component of a match that exists on the server and on clients as one. It takes part in the ticks and frames whose observer it is.</summary>
/// <remarks>
/// Put start logic into <see cref="StartCallback"/>: it runs once, after the engine's start and after those of all
/// roles that this program plays, which are heard through <see cref="StartServerCallback"/> and its siblings.
/// </remarks>
[Reusable]
public abstract partial class GameNetworkBehaviour : NetworkBehaviour
{
    [Dependency] private partial NetworkServer NetworkServer { get; }

    /// <summary>The match random; none outside of a match.</summary>
    protected RandomSource _random = null!;

    [Kept] private Action? _unspawn;

    /// <summary>The server took the object out of the match: late events no longer matter.</summary>
    protected bool _unspawned;

    /// <summary>The owner's connection can receive calls.</summary>
    public bool IsConnectionReady => Connection is { IsReady: true };

    protected bool ConnectionReady => IsConnectionReady;

    protected static int Tick => GameCore.Tick;
    protected static int TickLerp => GameCore.TickLerp;
    protected static int Lerp => GameCore.Lerp;
    protected static int LatencyTicks => GameCore.LatencyTicks;

    /// <summary>On the server, takes the object out of the match; elsewhere nothing.</summary>
    public void Unspawn()
    {
        if (!NetworkServer.IsActive)
            return;

        ServerSpawnController.UnSpawn(SceneObject);
        _unspawned = true;
    }

    public void UnspawnAfterDelay(float delayInSec)
    {
        if (NetworkServer.IsActive)
            CallLater(delayInSec, _unspawn ??= Unspawn);
    }

    protected static int ToTicks(int milliseconds) => GameCore.ToTicks(milliseconds);
    protected static int ToMilliseconds(int ticks) => GameCore.ToMilliseconds(ticks);
    protected static int ToTicksFromSeconds(float seconds) => GameCore.ToTicksFromSeconds(seconds);
}
