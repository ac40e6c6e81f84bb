using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Input;

/// <summary>One action of a player, carried out at its tick on every side that hears of it.</summary>
/// <remarks>
/// An attribute on the class says which inputs it is made for, such as <see cref="CarriesOutAttribute"/>. Its object
/// carries out one after the other, so <see cref="ICarriesOut{TInput}.Setup"/> gives every field its first value.
/// </remarks>
public abstract partial class GameInputSystem
{
    [Dependency] private static partial InputIds Shared { get; }

    /// <summary>The player whose action it is.</summary>
    public SceneObject PlayerObject { get; set; } = null!;

    public uint PlayerNetId { get; set; }

    /// <summary>The player's account; none without a profile.</summary>
    public string? PlayerId => PlayerObject.Exists() && PlayerObject.GetComponent<PlayerController>() is { } player ? player.PlayerId : null;

    /// <summary>Decides which steps run here.</summary>
    public InputSide Side { get; set; }

    /// <summary>On the server, it came from a client, which may claim what it likes.</summary>
    public bool IsReceived { get; set; }

    /// <summary>The first tick in which the action may run.</summary>
    public int ExecutionTick { get; set; }

    /// <summary>The predicting client runs it with the frame instead of the tick.</summary>
    public virtual bool RunOnClientExecutor => false;

    /// <summary>Others need not hear of each one that follows soon after another.</summary>
    public virtual bool IsRelayThrottled => true;

    /// <summary>The players who see this one hear of it, although its kind is not relayed.</summary>
    public virtual bool IsSeenByOthers => false;

    /// <summary>Opponents do not see it.</summary>
    public virtual bool IsOnlyForTeam => false;

    /// <summary>Who does not see the player misses nothing.</summary>
    public virtual bool IsOnlyForViewers => false;

    /// <summary>Whoever hides gives himself away by it, so that others have to know what he holds.</summary>
    public virtual bool GivesAway => false;

    /// <summary>Something still refers to it after it has run, so that it cannot carry out other inputs.</summary>
    public virtual bool OutlivesExecution => false;

    protected static bool IsServer => GameCore.IsServer;
    protected static bool IsClient => GameCore.IsClient;
    protected static int Tick => GameCore.Tick;
    protected static RandomSource Random => GameCore.GameRandom;

    protected GameInventoryController Inventory => PlayerObject.GetComponent<GameInventoryController>()!;
    protected HealthController Health => PlayerObject.GetComponent<HealthController>()!;

    /// <summary>None once the player is dead.</summary>
    protected MovementController? Movement => PlayerObject.GetComponent<MovementController>();

    protected VisibilityController Visibility => PlayerObject.GetComponent<VisibilityController>()!;

    /// <summary>Numbers inputs in the order in which the running program makes them, from 0.</summary>
    public static int GetNextInputId() => Shared.Next++;

    /// <summary>May it be queued at all? Asked by whoever accepts the input.</summary>
    public virtual bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return true;
    }

    /// <summary>Runs when it is queued; not again when the server has agreed.</summary>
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

    /// <summary>It uses what is in a slot.</summary>
    public virtual bool Uses(InventorySlotType slot) => false;

    /// <summary>Its time has come.</summary>
    public virtual bool IsDue(int tick) => ExecutionTick <= tick;

    /// <summary>May it run now that it is due?</summary>
    public virtual bool Validate(out NetworkErrorType error)
    {
        error = PlayerObject.Exists() ? NetworkErrorType.None : NetworkErrorType.SceneObjectNull;
        return error == NetworkErrorType.None;
    }

    /// <summary>It was due and could not run.</summary>
    public virtual void Fail()
    {
    }

    /// <summary>The most inputs of this class in a second; 0 for any number.</summary>
    public virtual int MaxInputPerTick() => 0;

    public void Execute()
    {
        if (Side is InputSide.Owner or InputSide.OwnerConfirmed or InputSide.Server)
            ExecuteLogic();

        if (Side is InputSide.Owner or InputSide.OwnerWaiting or InputSide.Observer)
            ExecutePreNotify();

        if (Side is InputSide.Owner or InputSide.OwnerConfirmed or InputSide.Observer)
            ExecutePosNotify();
    }

    private sealed class InputIds
    {
        public int Next { get; set; }
    }
}

/// <summary>An action that comes from inputs of one kind.</summary>
public abstract class GameInputSystem<TInput> : GameInputSystem, ICarriesOut<TInput> where TInput : struct, IGameInput<TInput>
{
    protected TInput Input { get; private set; }

    public virtual void Setup(TInput input) => Input = input;
}

/// <summary>A system that inputs of a kind are given to; some take several kinds.</summary>
public interface ICarriesOut<in TInput> where TInput : struct, IGameInput<TInput>
{
    /// <summary>Gives it the input; runs before anything else.</summary>
    void Setup(TInput input);
}
