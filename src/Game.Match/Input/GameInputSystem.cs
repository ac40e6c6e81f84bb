using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>One action of a player, carried out at its tick on every side that hears of it.</summary>
public abstract class GameInputSystem
{
    protected readonly SceneObject _sceneObject;
    protected readonly PlayerController? _playerController;
    protected readonly RandomSource _random;

    protected GameInputSystem(SceneObject playerSceneObject, uint playerNetId)
    {
        _sceneObject = playerSceneObject;
        _random = GameCore.GameRandom;
        _playerController = playerSceneObject.Exists() ? playerSceneObject.GetComponent<PlayerController>() : null;
        PlayerNetId = playerNetId;
        PlayerId = _playerController.Exists() ? _playerController.PlayerId : null;
    }

    public bool IsClient { get; set; }
    public bool IsServer { get; set; }

    /// <summary>Tell observers before the action shows, as for other players.</summary>
    public bool IsPreNotify { get; set; }

    /// <summary>Tell observers of the action.</summary>
    public bool IsPosNotify { get; set; } = true;

    /// <summary>Change the game's state.</summary>
    public bool IsLogic { get; set; } = true;

    /// <summary>The first tick in which the action may run.</summary>
    public int ExecutionTick { get; set; }

    public uint PlayerNetId { get; }

    /// <summary>The player's account; none without a profile.</summary>
    public string? PlayerId { get; }

    /// <summary>The predicting client runs it with the frame instead of the tick.</summary>
    public virtual bool RunOnClientExecutor => false;

    protected static int Tick => GameCore.Tick;

    /// <summary>Numbers inputs in the order in which the running program makes them, from 0.</summary>
    public static int GetNextInputId() => Runtime.Current.Get<InputIds>().Next++;

    /// <summary>May it be queued at all? Asked by whoever accepts the input.</summary>
    public virtual bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return true;
    }

    /// <summary>Runs when it is queued.</summary>
    public virtual void PreExecute()
    {
    }

    public virtual void ExecuteLogic()
    {
    }

    public virtual void ExecutePreNotify()
    {
    }

    public virtual void ExecutePosNotify()
    {
    }

    /// <summary>May it run now that it is due?</summary>
    public virtual bool Validate(out NetworkErrorType error)
    {
        error = _sceneObject.Exists() ? NetworkErrorType.None : NetworkErrorType.SceneObjectNull;
        return error == NetworkErrorType.None;
    }

    /// <summary>The most inputs of this class in a second; 0 for any number.</summary>
    public virtual int MaxInputPerTick() => 0;

    public void Execute()
    {
        if (IsLogic)
            ExecuteLogic();
        if (IsPreNotify)
            ExecutePreNotify();
        if (IsPosNotify)
            ExecutePosNotify();
    }

    private sealed class InputIds
    {
        public int Next { get; set; }
    }
}
