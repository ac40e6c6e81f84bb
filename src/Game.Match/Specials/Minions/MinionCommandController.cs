using System.Numerics;
using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Stores a player's minions and gives them orders. Derived classes define the kinds of orders.</summary>
/// <remarks>The server decides everything. Clients only receive the list of minions.</remarks>
public abstract partial class MinionCommandController : GameNetworkBehaviour
{
    [Sync] private readonly SyncList<uint> _minions = new();
    private readonly List<MinionBotController> _minds = [];
    private HealthController? _watched;

    /// <summary>Search for a target where the minions are sent. It also finds team members, who are then helped.</summary>
    [Field] public TargetFinderAction TargetFinder { get; private set; } = null!;

    /// <summary>Distance in world units from its owner up to which a minion obeys.</summary>
    [Field] protected float Leash { get; private set; } = 18;

    /// <summary>The network ids of the living minions, the oldest first.</summary>
    public SyncList<uint> MinionsNetIdList => _minions;

    /// <summary>On the server, the controllers of the minions.</summary>
    protected IReadOnlyList<MinionBotController> Minds => _minds;

    /// <summary>On the server, sends the minions to a place.</summary>
    /// <param name="radius">The radius in world units in which they search for targets.</param>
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

    /// <summary>On the server, kills all minions when their owner dies.</summary>
    public void StrikeDown()
    {
        for (var i = _minds.Count - 1; i >= 0; i--)
        {
            var health = _minds[i].Health;
            health.CantDie = false;
            health.TakeDamage(health.MaxHealth, SceneObject, ChangeHealthOrigin.RatMinionKill, bypassInvincibility: true, isCritical: false);
        }
    }

    protected override void OnDestroy()
    {
        Watch(null);
        base.OnDestroy();
    }

    /// <summary>Gives a new minion the present order.</summary>
    protected abstract void Instruct(MinionBotController mind);

    /// <summary>Calls all minions back to their owner.</summary>
    protected abstract void Return();

    /// <summary>Calls the minions back when this target dies.</summary>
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
