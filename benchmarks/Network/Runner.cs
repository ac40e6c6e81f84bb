using Engine.Network;

namespace Benchmarks.Network;

/// <summary>A moving player whose position is synchronised.</summary>
public partial class Runner : NetworkBehaviour
{
    [Sync] public partial Movement Movement { get; set; }
    [Sync] public partial byte Facing { get; set; }

    /// <summary>Seconds between two updates; the engine's default unless set.</summary>
    public float Interval { get; set; } = 0.1f;

    public int Calls { get; private set; }

    protected internal override float SendInterval => Interval;

    [ClientCall] public partial void RpcHit(uint attacker, short damage, float x, float y);
    private void OnRpcHit(uint attacker, short damage, float x, float y) => Calls++;
}
