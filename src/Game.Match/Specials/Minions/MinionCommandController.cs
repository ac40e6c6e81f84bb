using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Knows a player's creatures and tells them what to do; its descendants know what these are good for.</summary>
/// <remarks>All decisions are the server's; clients know which creatures there are.</remarks>
public abstract partial class MinionCommandController : GameNetworkBehaviour
{
    [Sync] private readonly SyncList<uint> _minions = new();
    private readonly List<MinionBotController> _minds = [];
    private HealthController? _watched;

    /// <summary>How far from its owner a creature still obeys.</summary>
    [Field] protected float Leash { get; private set; } = 18;

    /// <summary>Raised with their number, on the server and on clients.</summary>
    public event Action<int>? MinionListChanged;

    /// <summary>The net ids of the living ones, the oldest first.</summary>
    public SyncList<uint> MinionsNetIdList => _minions;

    /// <summary>On the server, what leads them.</summary>
    protected IReadOnlyList<MinionBotController> Minds => _minds;

    /// <summary>On the server, sends the creatures to a place.</summary>
    /// <param name="radius">How far around it they look for something to do.</param>
    public abstract void SetAttackMode(Vector3 position, float radius);

    public void Add(MinionBotController mind)
    {
        _minds.Add(mind);
        _minions.Add(mind.Player.NetId);
        Instruct(mind);
    }

    public void Remove(MinionBotController mind)
    {
        _minds.Remove(mind);
        _minions.Remove(mind.Player.NetId);
    }

    /// <summary>On the server, lets them all die with their owner.</summary>
    public void StrikeDown()
    {
        for (var i = _minds.Count - 1; i >= 0; i--)
        {
            var health = _minds[i].Health;
            health.CantDie = false;
            health.TakeDamage(health.MaxHealth, SceneObject, ChangeHealthOrigin.RatMinionKill, bypassInvincibility: true, isCritical: false);
        }
    }

    protected override void AwakeCallback() => _minions.Changed += (_, _, _) => MinionListChanged?.Invoke(_minions.Count);

    protected override void OnDestroy()
    {
        Watch(null);
        base.OnDestroy();
    }

    /// <summary>Tells one who has just come what the others do.</summary>
    protected abstract void Instruct(MinionBotController mind);

    /// <summary>Brings everybody back.</summary>
    protected abstract void Return();

    /// <summary>The creatures come back when this one dies.</summary>
    protected void Watch(HealthController? target)
    {
        if (_watched.Exists())
            _watched.OnDied -= OnTargetDied;

        _watched = target;
        if (target.Exists())
            target.OnDied += OnTargetDied;
    }

    private void OnTargetDied(SceneObject target, SceneObject? killer, ChangeHealthOrigin origin) => Return();
}
