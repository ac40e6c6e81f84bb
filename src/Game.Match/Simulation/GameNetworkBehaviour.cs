using Engine.Network;
using Game.Match.Flow;

namespace Game.Match.Simulation;

/// <summary>A networked component of a match. It runs in the ticks and frames whose observer interfaces it implements.</summary>
/// <remarks>
/// Start logic belongs into <see cref="StartCallback"/>. It runs once, after the engine's start and after the start callbacks of all
/// roles that this program has, such as <see cref="StartServerCallback"/>.
/// </remarks>
[Reusable]
public abstract partial class GameNetworkBehaviour : NetworkBehaviour
{
    [Dependency] private partial NetworkServer NetworkServer { get; }

    /// <summary>The match's random source; null outside of a match.</summary>
    protected RandomSource _random = null!;

    [Kept] private Action? _unspawn;

    /// <summary>Whether the server has removed the object from the match, so that late events must be ignored.</summary>
    protected bool _unspawned;

    /// <summary>Whether the owner's connection can receive calls.</summary>
    public bool IsConnectionReady => Connection is { IsReady: true };

    protected bool ConnectionReady => IsConnectionReady;

    protected static int Tick => GameCore.Tick;
    protected static int TickLerp => GameCore.TickLerp;
    protected static int Lerp => GameCore.Lerp;
    protected static int LatencyTicks => GameCore.LatencyTicks;

    /// <summary>On the server, removes the object from the match. Does nothing on clients.</summary>
    public void Unspawn()
    {
        if (!NetworkServer.IsActive)
            return;

        ServerSpawnController.UnSpawn(SceneObject);
        _unspawned = true;
    }

    /// <summary>On the server, removes an object that is over after the time that it needs to fade. Clients that come near meanwhile do not receive it.</summary>
    public void UnspawnAfterDelay(float delayInSec)
    {
        if (!NetworkServer.IsActive)
            return;

        Identity.IsFading = true;
        CallLater(delayInSec, _unspawn ??= Unspawn);
    }

    protected static int ToTicks(int milliseconds) => GameCore.ToTicks(milliseconds);
    protected static int ToMilliseconds(int ticks) => GameCore.ToMilliseconds(ticks);
    protected static int ToTicksFromSeconds(float seconds) => GameCore.ToTicksFromSeconds(seconds);
}
