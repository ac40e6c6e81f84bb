using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>Runs the ability graphs of one player, on the server and on every client that shows the player.</summary>
[Reusable]
public sealed partial class AbilitySystem : GameNetworkBehaviour, IGameFixedUpdateObserver, ILake, IShootable, IBuilding, IInterruptible
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private readonly AbilityRuns _runs;
    private readonly AbilityMemory _memory = new();
    private AbilitySystemConfig _config = null!;

    public AbilitySystem() => _runs = new AbilityRuns(this);

    /// <summary>Raised on clients when the server has ended a shot; see <see cref="RpcShouldExit"/>.</summary>
    public event Action<int>? OnShouldExit;

    /// <summary>Network id of the player on this client; 0 until it is known.</summary>
    public uint MainPlayerID => MainPlayer is { Behaviour: var player } && player.Exists() ? player.NetId : 0;

    public PlayerController? Controller { get; private set; }

    public MovementController? MovementController { get; private set; }

    public HealthController? HealthController { get; private set; }

    public GameInventoryController? InventoryController { get; private set; }

    public StatusSystem? StatusSystem { get; private set; }

    /// <summary>True while the player is under a roof.</summary>
    public bool IsInsideBuilding { get; private set; }

    /// <summary>Ticks of cooldown for each tick that the run lasts.</summary>
    public static float GetCooldownMultiplier(RunningInstance abilityInstance) =>
        abilityInstance.TryGetData(NetworkDataType.Duration, out short duration) && duration != 0 && abilityInstance.TryGetData(NetworkDataType.Cooldown, out short cooldown)
            ? (float)cooldown / duration
            : 1;

    /// <summary>A run started by input counts from the tick of the input.</summary>
    public static int GetStartTick(AbilityInput? activeInput) => activeInput is { IsShot: false } pressed ? pressed.Tick : Tick;

    public bool IsActive(int id) => _runs.Find(id) != null;

    public bool IsActive(AbilityGraphItem abilityGraph) => abilityGraph.IsDynamic && IsActive(abilityGraph.Id);

    /// <inheritdoc cref="AbilityRuns.IsExhausted"/>
    public bool IsExhausted(int id) => _runs.IsExhausted(id);

    public bool CanCancel(int id) => TryFind(id, out var graph) && CanCancel(graph);

    public bool CanCancel(AbilityGraphItem abilityGraph) => abilityGraph.IsCancelable && IsActive(abilityGraph.Id);

    /// <summary>Runs the graph with this id. Does nothing if there is none.</summary>
    public void RunAbility(
        int abilityGraphId,
        AbilityInput? activeInput,
        NetworkData? data = null,
        IReadOnlyDictionary<string, float>? attributes = null,
        IReadOnlyDictionary<string, object>? triggerData = null)
    {
        if (TryFind(abilityGraphId, out var graph))
            RunAbility(graph, activeInput, data, attributes, triggerData);
    }

    /// <summary>Starts a run of a graph. If the graph already runs and can be steered, passes the input on instead.</summary>
    /// <remarks>A graph that can be cancelled or steered runs only once at a time.</remarks>
    public void RunAbility(
        AbilityGraphItem abilityGraph,
        AbilityInput? activeInput,
        NetworkData? data = null,
        IReadOnlyDictionary<string, float>? attributes = null,
        IReadOnlyDictionary<string, object>? triggerData = null)
    {
        if (abilityGraph.IsDynamic && _runs.Find(abilityGraph.Id) is { } running)
        {
            _runs.Reserve.Return(abilityGraph.AllowInputOverwrite ? running.Data : data);
            if (abilityGraph.AllowInputOverwrite)
                running.Steer(activeInput, data, attributes);

            _runs.LastPressed = null;
            return;
        }

        _memory.Open(abilityGraph.Id);
        var run = _runs.Reserve.Take(abilityGraph);
        (run.GameInput, run.Data, run.Attributes, run.TriggerData, run.StartTick) = (activeInput, data, attributes, triggerData, GetStartTick(activeInput));
        _runs.Add(run);
    }

    /// <summary>Copies the numbers of a skill for the next run, so that later changes to the skill do not affect it.</summary>
    public NetworkData LendData(NetworkData numbers) => _runs.Reserve.Lend(numbers);

    /// <summary>Enters the next steps of a run. They are ticked after the steps that already wait.</summary>
    public void GoToNext(AbilitySystem abilitySystem, IAbilityInstance instance, IReadOnlyList<int> nextNodes)
    {
        var run = (RunningInstance)instance;
        for (var i = 0; i < nextNodes.Count; i++)
        {
            var node = run.AbilityGraph.Abilities[nextNodes[i]];
            run.CurrentNode.EnqueueMain(node);
            node.OnEnter(abilitySystem, run);
        }
    }

    /// <summary>Ends a run early at the player's request.</summary>
    public void CancelAbilityByInput(int id, InventorySlotType slotType)
    {
        if (!TryFind(id, out var graph) || (graph.NotifyCancelViaServer && !IsServer))
            return;

        _runs.Cancel(graph, slotType, byInput: true);
        if (graph.NotifyCancelViaServer)
            RpcCancelOnClient(id, shouldExit: true, byInput: true);
    }

    /// <summary>Ends a run early at the ability's own request.</summary>
    public void FinishAbility(int id, InventorySlotType slotType)
    {
        if (TryFind(id, out var graph))
            _runs.Cancel(graph, slotType, byInput: false);
    }

    public bool TryGetPersistentData(int abilityId, string key, out object? value) => _memory.TryGet(abilityId, key, out value);

    public bool TryRemovePersistentData(int abilityId, string key) => _memory.Remove(abilityId, key);

    /// <summary>Writes a value in this process only.</summary>
    public void WritePersistentData(int abilityId, string key, object? value) =>
        _memory.Write(abilityId, key, value, "[Write] Could not find persistent data for abilityGraph");

    /// <summary>Writes a boolean that clients also need. The player's own client writes it at once, the server sends it to the others.</summary>
    public void WritePersistentDataBool(int abilityId, string key, bool value)
    {
        var isMainPlayer = Controller.Exists() && Controller.NetId == MainPlayerID;
        if (_memory.Has(abilityId) && !isMainPlayer && !IsServer)
            return;

        if (_memory.Write(abilityId, key, value, "Could not find persistent data for abilityGraph") && !isMainPlayer)
            RpcWritePersistentDataBool(abilityId, key, value);
    }

    /// <summary>On the server, ends all runs that can be cancelled: the client of a player who returns does not know them.</summary>
    public void EndRuns() => _runs.CancelWhere(EndForAll, finishesLeap: true);

    /// <summary>Returns the sound that the player's animal has for this type.</summary>
    public SoundEvent GetSoundEvent(SoundType type)
    {
        var characters = GameCore.Config.Find<CharactersConfigObject>();
        var character = characters.Exists() && Controller is { Profile: { } profile } ? characters.GetCharacter(profile.CharacterId) : null;
        return character.Exists() ? character.GetSoundEvent(type) : default;
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) =>
        _runs.CancelWhere(static graph => graph.CancelOnShoot);

    public void StartSwimming() => _runs.CancelWhere(static graph => graph.CancelOnWater);

    public void StopSwimming()
    {
    }

    public void StartUnderWater() => _runs.CancelWhere(static graph => graph.CancelOnWater);

    public void StopUnderWater(bool isGoingToGround)
    {
    }

    /// <summary>A player who is knocked down during a leap still finishes it, so that they land on a walkable position.</summary>
    public void OnFall() => _runs.CancelWhere(static graph => graph.CancelOnMovementLock, finishesLeap: HealthController is { IsOnGround: true });

    /// <summary>Ends only the run that the refused input started.</summary>
    void IInterruptible.Interrupt() => _runs.TakeBack();

    public void OnEnterBuilding() => IsInsideBuilding = true;

    public void OnExitBuilding() => IsInsideBuilding = false;

    public void FixedUpdateLoop() => _runs.Step();

    /// <summary>Marks the client's run as cancelled, or no longer cancelled, as on the server.</summary>
    [ClientCall] public partial void RpcCancelOnClient(int abilityId, bool shouldExit, bool byInput);

    [ClientCall] public partial void RpcWritePersistentDataBool(int abilityId, string key, bool value);

    [ClientCall(Channel = 2)] public partial void RpcPlaySound(SoundType sound);

    /// <summary>Plays a sound for the ability's player only.</summary>
    [TargetCall(Channel = 2)] public partial void TargetRpcPlaySound(NetworkConnection connection, SoundType sound);

    /// <summary>Turns the player on all clients. The player's own client also moves them as the server does.</summary>
    [ClientCall(IsForViewers = true)] public partial void RpcMoveOnClient(Vector3 destination, float travelTime, int tickMoved, Ease ease);

    /// <summary>Stops the move at the position where the server stopped it.</summary>
    [ClientCall(IsForViewers = true)] public partial void RpcCancelMovement(Vector3 position);

    /// <summary>Ends one shot by its id, because the player's other shots have to fly on.</summary>
    [ClientCall] public partial void RpcShouldExit(int shot);

    [ClientCall(Channel = 3)] public partial void RpcPrintLog(string message);

    [ClientCall(Channel = 2)] public partial void RpcChangeLayer(int layer);

    /// <summary>Moves the player smoothly, in this process only.</summary>
    internal void MoveTo(Vector3 destination, float seconds, Ease ease)
    {
        if (GetComponent<Rigidbody>() is { } body)
            body.TweenMove(destination, seconds).Ease(ease);
        else
            Transform.TweenMove(destination, seconds).Ease(ease);
    }

    internal void StopMoving()
    {
        if (GetComponent<Rigidbody>() is { } body)
            Tween.Kill(body);
        else
            Tween.Kill(Transform);
    }

    protected override void AwakeCallback()
    {
        Controller = GetComponent<PlayerController>();
        MovementController = GetComponent<MovementController>();
        HealthController = GetComponent<HealthController>();
        InventoryController = GetComponent<GameInventoryController>();
        StatusSystem = GetComponent<StatusSystem>();
    }

    protected override void StartCallback() => _config = GameCore.Config.Find<AbilitySystemConfig>()!;

    /// <summary>Clearing the runs also removes the player's projectiles.</summary>
    protected override void OnDestroy()
    {
        _runs.Clear();
        base.OnDestroy();
    }

    private bool EndForAll(AbilityGraphItem graph)
    {
        RpcCancelOnClient(graph.Id, shouldExit: true, byInput: true);
        return true;
    }

    private bool TryFind(int id, [NotNullWhen(true)] out AbilityGraphItem? graph)
    {
        graph = _config.GetAbilityWithId(id);
        return graph.Exists();
    }

    private void OnRpcCancelOnClient(int abilityId, bool shouldExit, bool byInput)
    {
        if (_runs.Find(abilityId) is not { } run)
            return;

        if (!shouldExit)
            run.StopCancelAbility();
        else if (byInput)
            run.CancelAbilityByInput();
        else
            run.CancelAbility();
    }

    private void OnRpcWritePersistentDataBool(int abilityId, string key, bool value) =>
        _memory.Write(abilityId, key, value, "[Write in Client] Could not find persistent data for abilityGraph");

    private void OnRpcPlaySound(SoundType sound)
    {
        if (sound != SoundType.None)
            GetSoundEvent(sound).Play(SceneObject);
    }

    private void OnTargetRpcPlaySound(SoundType sound) => OnRpcPlaySound(sound);

    private void OnRpcMoveOnClient(Vector3 destination, float travelTime, int tickMoved, Ease ease)
    {
        Transform.LookAt(destination);
        if (IsLocalPlayer && !IsServer)
            MoveTo(destination, Math.Max(0, travelTime - (Tick - tickMoved) / (float)GameConstants.TicksPerSecond), ease);
    }

    private void OnRpcCancelMovement(Vector3 position)
    {
        if (!IsLocalPlayer || IsServer)
            return;

        StopMoving();
        MoveTo(position, 0, Ease.Linear);
    }

    /// <summary>A host is also the server and has already ended the shot.</summary>
    private void OnRpcShouldExit(int shot)
    {
        if (!IsServer)
            OnShouldExit?.Invoke(shot);
    }

    private void OnRpcPrintLog(string message) => Log.Info(message);

    private void OnRpcChangeLayer(int layer) => SceneObject.Layer = layer;
}
