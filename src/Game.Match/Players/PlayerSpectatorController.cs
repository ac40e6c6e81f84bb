using Engine.Network;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Match.Players;

/// <summary>Represents a dead player: follows a living one, so that the dead player's client receives the events around them.</summary>
/// <remarks>The server chooses the watched player: a living teammate, or else the killer. The dead player can ask for the next one.</remarks>
[Spawned]
public sealed partial class PlayerSpectatorController : GameNetworkBehaviour, IGameFixedUpdateObserver, IMatchRefereeObserver
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial NetworkServer ObserverServer { get; }

    private const int NoTarget = -1;
    private const int SpectateChangePlayerDelay = 7;
    private const int TicksBetweenLooks = 7;

    private HealthController? _watchedHealth;
    private SceneObject? _targetObj;

    /// <summary>On the server, the player to watch after the first ticks.</summary>
    private SceneObject? _killer;

    private int _ticksToWait = 50;
    private int _lastChange;

    [Sync] public partial int TargetNetId { get; private set; }

    /// <summary>The team of the dead player.</summary>
    [Sync] public partial string TeamId { get; private set; }

    public SceneObject? TargetObj => _targetObj;

    private static MatchReferee Referee => GameCore.MatchReferee!;

    /// <summary>On the server, the living players who may be watched: only teammates as long as any of them lives.</summary>
    private List<SceneObject> PossiblePlayersToSpectate
    {
        get
        {
            var mates = LivingTeammates;
            return mates.Count > 0 ? mates : [.. Referee.PlayersCollection.AllInGamePlayers.Where(static player => IsAlive(player) && IsValidTarget(player, allowGuards: false))];
        }
    }

    private List<SceneObject> LivingTeammates =>
        string.IsNullOrEmpty(TeamId) ? [] : Referee.TeamManager.GetTeamObjects(TeamId, strongOnly: true).FindAll(static member => IsAlive(member) && IsValidTarget(member, allowGuards: false));

    public static bool IsValidTarget(SceneObject player, bool allowGuards) =>
        player.GetComponent<PlayerController>() is { IsArenaFire: false } found && (allowGuards || !found.IsGuard);

    /// <summary>On the server, the clients that show what a player sees: the player's own, and those of dead players who watch.</summary>
    public static IEnumerable<NetworkConnection> FindViewers(NetworkBehaviour player)
    {
        if (player.Connection is { IsReady: true } own)
            yield return own;

        if (!GameCore.MatchReferee.Exists())
            yield break;

        foreach (var person in Referee.PlayersCollection.SpectatorsPool.Players)
        {
            if (person.Exists() && person.GetComponent<PlayerSpectatorController>() is { Connection: { IsReady: true } watcher } spectator && spectator.TargetObj == player.SceneObject)
                yield return watcher;
        }
    }

    public void SetTeamId(string teamId) => TeamId = teamId;

    /// <summary>On the server, watches the killer after a delay.</summary>
    public void WaitAndSetAttackTarget(SceneObject? attacker) => _killer = attacker;

    /// <summary>On the server, watches the killer, or another player if the killer is dead or a teammate lives.</summary>
    public void SetAttackTarget(SceneObject? attacker)
    {
        if (attacker.Exists() && IsAlive(attacker) && IsValidTarget(attacker, allowGuards: true) && LivingTeammates.Count == 0)
            SetTarget(attacker);
        else
            ChangePlayerServer(isPrevious: false);
    }

    /// <summary>On the server, watches a player.</summary>
    public void SetTarget(SceneObject? target)
    {
        if (!ServerOnly())
            return;

        Unwatch();
        _targetObj = target;
        if (!target.Exists())
            return;

        Transform.Position = target.Transform.Position;
        _watchedHealth = target.GetComponent<HealthController>();
        if (!_watchedHealth.Exists())
        {
            _targetObj = null;
            TargetNetId = NoTarget;
            return;
        }

        _watchedHealth.OnDied += OnTargetFell;
        _watchedHealth.OnGround += OnTargetFell;
        var identity = target.GetComponent<NetworkIdentity>()!;
        TargetNetId = (int)identity.NetId;
        ObserverServer.RebuildObservers(identity);
        if (Connection is not { } watcher)
            return;

        ObserverServer.ShowSurroundings(watcher);
        if (watcher.IsReady && !watcher.IsLocal)
            target.GetComponent<GameInventoryController>()?.Inform(watcher);
    }

    public void ChangePlayerServer(bool isPrevious)
    {
        if (!ServerOnly() || PossiblePlayersToSpectate is not { Count: > 0 } players)
            return;

        var current = _targetObj.Exists() ? players.IndexOf(_targetObj) : -1;
        var next = current < 0 ? Runtime.Current.Random.Next(players.Count) : (current + (isPrevious ? -1 : 1) + players.Count) % players.Count;
        SetTarget(players[next]);
    }

    /// <summary>On the dead player's client, asks the server for the next player to watch.</summary>
    public void ChangePlayerClient(bool isPrevious)
    {
        if (ClientOnly() && IsLocalPlayer)
            CmdChangePlayer(isPrevious);
    }

    public void OnReconnectAsSpectator(ReconnectAsSpectatorStruct data) => _ticksToWait = 0;

    public void FixedUpdateLoop()
    {
        if (_ticksToWait > 0)
        {
            _ticksToWait--;
            return;
        }

        if (IsServer)
            Follow();

        if (IsLocalPlayer && Tick % TicksBetweenLooks == 0)
            FindTarget();
    }

    protected override void AwakeCallback() => TargetNetId = NoTarget;

    protected override void StartClientCallback() => Core.RefereeHolder.AddObserver(this);

    protected override void StartLocalPlayerCallback()
    {
        if (MainPlayer is { } holder)
            holder.SpectatorHolder.Behaviour = this;
    }

    protected override void OnDestroy()
    {
        Unwatch();
        if (GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);

        base.OnDestroy();
    }

    [ServerCall] private partial void CmdChangePlayer(bool isPrevious);

    private static bool IsAlive(SceneObject player) => player.Exists() && player.GetComponent<HealthController>() is { } health && !health.IsDead();

    private void OnCmdChangePlayer(bool isPrevious)
    {
        if (Referee.State != MatchState.Running || Tick < _lastChange + SpectateChangePlayerDelay)
            return;

        _lastChange = Tick;
        ChangePlayerServer(isPrevious);
    }

    private void Follow()
    {
        if (_targetObj.Exists())
            Transform.Position = _targetObj.Transform.Position;
        else
            SetAttackTarget(_killer);

        _killer = null;
    }

    private void OnTargetNetIdChanging(int targetNetId)
    {
        if (!IsLocalPlayer)
            return;

        if (!IsServer)
        {
            SetSpectating(false);
            _targetObj = null;
        }

        // Posted, so that the holders change after the field has its new value.
        Runtime.Current.Post(FindTarget);
    }

    /// <summary>Makes the watched player the one whom camera and screens follow, as soon as this client has received it.</summary>
    private void FindTarget()
    {
        if (!this.Exists() || MainPlayer is not { } holder || TargetNetId == NoTarget)
            return;

        if (!_targetObj.Exists())
            _targetObj = GameNetworkHelper.GetObjectFromNetIdValue((uint)TargetNetId);

        if (!_targetObj.Exists() || (holder.Behaviour.Exists() && holder.Behaviour.SceneObject == _targetObj))
            return;

        holder.SetupAnyPlayer(_targetObj);
        SetSpectating(true);
    }

    private void SetSpectating(bool isSpectating)
    {
        var inventory = MainPlayer?.InventoryHolder.Behaviour;
        if (inventory.Exists())
            inventory.SetIsSpectating(isSpectating);
    }

    private void Unwatch()
    {
        if (_watchedHealth.Exists())
        {
            _watchedHealth.OnDied -= OnTargetFell;
            _watchedHealth.OnGround -= OnTargetFell;
        }

        _watchedHealth = null;
    }

    private void OnTargetFell(SceneObject target, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (this.Exists())
            SetAttackTarget(attacker);
    }
}
