using Engine.Network;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Guards;

/// <summary>Lights the candle on a guard's head at the first damage by fire. It burns until the guard dies.</summary>
[Reusable]
public sealed partial class CandleController : GameNetworkBehaviour, IHealth
{
    private bool _isLit;

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!IsServer || _isLit || (!origin.IsArenaFire() && origin is not (ChangeHealthOrigin.DamageBomb or ChangeHealthOrigin.DamageMolotov)))
            return;

        _isLit = true;
        RpcLight();
    }

    [ClientCall(LastsUntil = nameof(RpcLight))] private partial void RpcLight();

    private void OnRpcLight()
    {
        if (GetComponent<PlayerRendererController>() is { Character: GuardRenderer guard })
            guard.LightCandle();
    }
}
