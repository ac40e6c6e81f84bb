using Engine.Network;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Adds a player's minions to the match one after another, and replaces those that die.</summary>
public abstract partial class MinionSpawnController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    /// <summary>Seconds until the next minion, by the number of present ones. The last value also applies before the very first minion.</summary>
    [Field] protected float[] CooldownInSeconds { get; set; } = [5, 8, 12];

    private PlayerController _owner = null!;
    private HealthController _health = null!;
    private MinionCommandController _command = null!;
    private int _nextTick;
    private bool _hasBegun;

    /// <summary>Raised on the server with each new minion.</summary>
    public event Action<SceneObject>? OnSpawnMinionCallback;

    public int MaxMinions => CooldownInSeconds.Length;

    protected abstract NpcEnum Kind { get; }

    protected SyncList<uint> MinionsNetIdList => _command.MinionsNetIdList;

    public virtual void FixedUpdateLoop()
    {
        if (!IsServer || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        if (!_hasBegun)
            Begin();

        if (_health.IsDead())
        {
            _command.StrikeDown();
        }
        else if (Tick >= _nextTick && _command.MinionsNetIdList.Count < MaxMinions)
        {
            Spawn();
            if (_command.MinionsNetIdList.Count < MaxMinions)
                Await(Tick + CooldownInTicks(_command.MinionsNetIdList.Count));
            else
                _owner.ServerNotifyStartCooldownBar(0);
        }
    }

    protected override void AwakeCallback()
    {
        _owner = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>()!;
        _command = GetComponent<MinionCommandController>()!;
    }

    /// <summary>Restarts the countdown: the first minion appears after the longest wait.</summary>
    protected void Begin()
    {
        _hasBegun = true;
        Await(Tick + CooldownInTicks(MaxMinions - 1));
    }

    protected void StrikeDown() => _command.StrikeDown();

    /// <summary>Adds the controller to a new minion.</summary>
    protected abstract MinionBotController AddMind(SceneObject minion);

    private int CooldownInTicks(int count) => (int)(CooldownInSeconds[count] * GameConstants.TicksPerSecond);

    private void Spawn()
    {
        var minion = Minion.Create(_owner, Kind, Minion.FindPlace(_owner));
        var mind = AddMind(minion.SceneObject);
        mind.Died += OnMinionDied;
        Minion.Join(_owner, minion);
        _command.Add(mind);
        OnSpawnMinionCallback?.Invoke(minion.SceneObject);
    }

    /// <summary>Schedules a replacement. A death never delays a minion that is already scheduled.</summary>
    private void OnMinionDied(MinionBotController mind)
    {
        _command.Remove(mind);
        var next = Tick + CooldownInTicks(_command.MinionsNetIdList.Count);
        if (_nextTick < Tick || next < _nextTick)
            Await(next);
    }

    private void Await(int tick)
    {
        _nextTick = tick;
        _owner.ServerNotifyStartCooldownBar((tick - Tick) / (float)GameConstants.TicksPerSecond);
    }
}
