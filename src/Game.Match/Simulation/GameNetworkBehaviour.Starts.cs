/*
 * Delays a networked component's common start until the engine's Start and the spawn callbacks for
 * this program's roles have come, in whatever order. Each of them ends in TryStart, which returns
 * while one is still missing. The local player's start stands apart and does not hold the common
 * one back. Registration with the game loop is tied to the common start.
 */
namespace Game.Match.Simulation;

public abstract partial class GameNetworkBehaviour
{
    private StartHandlers _startHandlers;
    private StartHandlers _clientStartHandlers;
    private StartHandlers _serverStartHandlers;
    private StartHandlers _localPlayerStartHandlers;
    private bool _engineStart;

    /// <summary>Calls a handler when the component is ready, or at once if it is.</summary>
    public void AddStartHandler(Action<SceneObject>? handler) => _startHandlers.Add(handler, SceneObject);

    public void AddStartClientHandler(Action<SceneObject>? handler) => _clientStartHandlers.Add(handler, SceneObject);

    public void AddStartServerHandler(Action<SceneObject>? handler) => _serverStartHandlers.Add(handler, SceneObject);

    public void AddStartLocalPlayerHandler(Action<SceneObject>? handler) => _localPlayerStartHandlers.Add(handler, SceneObject);

    /// <summary>Called on clients when the object has been spawned there.</summary>
    protected virtual void StartClientCallback()
    {
    }

    /// <summary>Called on the server when the object has been spawned.</summary>
    protected virtual void StartServerCallback()
    {
    }

    /// <summary>Called when the object belongs to the local player.</summary>
    protected virtual void StartLocalPlayerCallback()
    {
    }

    protected virtual void StartCallback()
    {
    }

    protected virtual void AwakeCallback()
    {
    }

    protected override void Awake()
    {
        _random = GameCore.GameRandom;
        HoldsChangeHooks = true;
        AwakeCallback();
    }

    protected sealed override void OnStartServer()
    {
        // Cleared first, so that the server callback and its handlers already see the object as
        // spawned.
        _unspawned = false;
        _serverStartHandlers.Begin();
        StartServerCallback();
        _serverStartHandlers.Run(SceneObject);
        // Comes last, so that StartServerCallback and the server handlers have run before a
        // StartCallback that this call sets off.
        TryStart();
    }

    protected sealed override void OnStartClient()
    {
        _clientStartHandlers.Begin();
        StartClientCallback();
        _clientStartHandlers.Run(SceneObject);
        TryStart();
    }

    protected sealed override void OnStartLocalPlayer()
    {
        _localPlayerStartHandlers.Begin();
        StartLocalPlayerCallback();
        _localPlayerStartHandlers.Run(SceneObject, keep: true);
    }

    protected override void Start()
    {
        _engineStart = true;
        TryStart();
    }

    protected override void OnEnable()
    {
        // Before the common start nothing is registered here, as TryStart does it for a component
        // that is active by then. One that is disabled at that moment registers when it is next
        // enabled.
        if (_startHandlers.HasStarted)
            GameCore.AddObserver(this);
    }

    protected override void OnDisable()
    {
        if (_startHandlers.HasStarted)
            GameCore.RemoveObserver(this);
    }

    private void TryStart()
    {
        // A program that is both server and client waits for both spawns: after OnStartServer and
        // Start, only OnStartClient gets past this check. A dedicated server has no client and
        // does not wait for one.
        if (_startHandlers.HasStarted
            || !_engineStart
            || (GameCore.IsServer && !_serverStartHandlers.HasStarted)
            || (GameCore.IsClient && !_clientStartHandlers.HasStarted))
            return;

        _startHandlers.Begin();
        if (IsActiveAndEnabled)
            GameCore.AddObserver(this);

        // Ends the hold that Awake began, before StartCallback and the start handlers run.
        HoldsChangeHooks = false;
        StartCallback();
        _startHandlers.Run(SceneObject);
    }
}
