using Engine.Network;
using Engine.Physics;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Gives the beaver's logs spikes that return shots.</summary>
public sealed partial class SpikyCratePrimalInstinct : PrimalInstinct, ICrateDropObserver
{
    [Dependency] private partial LayerNames LayerNames { get; }

    private const float SecondsToGrow = 0.5f;

    public void SpawnedLog(LogBarrierController log)
    {
        if (!IsServer || !IsEnabled)
            return;

        if (log.GetComponent<CounterController>() is { } counter)
            counter.Arm();

        if (!log.IsWall)
        {
            foreach (var collider in log.SceneObject.GetComponentsInChildren<Collider>())
                collider.SceneObject.Layer = LayerNames.Find("ObstacleBombPass");
        }

        StartRoutine(ShowLater(log));
    }

    public void UpgradeLog(LogBarrierController log)
    {
    }

    [ClientCall] private partial void RpcControlVFX(SceneObject? log);

    private IEnumerator<Wait> ShowLater(LogBarrierController log)
    {
        yield return Wait.Seconds(SecondsToGrow);
        if (log.Exists() && !log.IsBroken)
            RpcControlVFX(log.SceneObject);
    }

    private void OnRpcControlVFX(SceneObject? log)
    {
        if (log.Exists() && log.GetComponentInChildren<IPrimalRenderer>() is { } shown)
            shown.EffectStarted();
    }
}
