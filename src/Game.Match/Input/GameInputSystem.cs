using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Input;

/// <summary>Carries out one action of a player at its tick, on every machine that receives it.</summary>
/// <remarks>
/// An attribute on the class names the inputs that it carries out, such as <see cref="CarriesOutAttribute"/>. An object is reused
/// for one input after another, so <see cref="ICarriesOut{TInput}.Setup"/> must reset every field.
/// </remarks>
public abstract partial class GameInputSystem
{
    [Dependency] private static partial InputIds Shared { get; }

    /// <summary>The player who acts.</summary>
    public SceneObject PlayerObject { get; set; } = null!;

    public uint PlayerNetId { get; set; }

    /// <summary>The id of the player's account; null without a profile.</summary>
    public string? PlayerId => PlayerObject.Exists() && PlayerObject.GetComponent<PlayerController>() is { } player ? player.PlayerId : null;

    /// <summary>The role of this machine, which decides which steps run here.</summary>
    public InputSide Side { get; set; }

    /// <summary>Whether the input came from a client, so that its values cannot be trusted.</summary>
    public bool IsReceived { get; set; }

    /// <summary>The first tick in which the action may run.</summary>
    public int ExecutionTick { get; set; }

    /// <summary>Whether the predicting client runs it with the frame, not with the tick.</summary>
    public virtual bool RunOnClientExecutor => false;

    /// <summary>Whether the relay to other clients may skip an input that soon follows another one of its kind.</summary>
    public virtual bool IsRelayThrottled => true;

    /// <summary>Whether this input is relayed to clients that see the player, although its kind is not.</summary>
    public virtual bool IsSeenByOthers => false;

    /// <summary>Whether the input is relayed to the player's team only.</summary>
    public virtual bool IsOnlyForTeam => false;

    /// <summary>Whether the input is relayed only to clients that see the player.</summary>
    public virtual bool IsOnlyForViewers => false;

    /// <summary>Whether the action reveals a hidden player, so that other clients must receive the player's state.</summary>
    public virtual bool GivesAway => false;

    /// <summary>Whether the input also ends the player's aim, which others must see even if the server refuses the input.</summary>
    public virtual bool EndsAim => false;

    /// <summary>Whether the player's client has spent a use of the skill in the input's slot, and has to get it back if the server refuses the input.</summary>
    public virtual bool SpendsUse => false;

    /// <summary>Whether something still refers to the system after it has run, so that it cannot be reused yet.</summary>
    public virtual bool OutlivesExecution => false;

    protected static bool IsServer => GameCore.IsServer;
    protected static bool IsClient => GameCore.IsClient;
    protected static int Tick => GameCore.Tick;
    protected static RandomSource Random => GameCore.GameRandom;

    protected GameInventoryController Inventory => PlayerObject.GetComponent<GameInventoryController>()!;
    protected HealthController Health => PlayerObject.GetComponent<HealthController>()!;

    /// <summary>The player's movement; null once the player is dead.</summary>
    protected MovementController? Movement => PlayerObject.GetComponent<MovementController>();

    protected VisibilityController Visibility => PlayerObject.GetComponent<VisibilityController>()!;

    /// <summary>Returns the next number for inputs made by this program, from 0.</summary>
    public static int GetNextInputId() => Shared.Next++;

    /// <summary>Whether the input can be queued, checked by the side that accepts it.</summary>
    public virtual bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return true;
    }

    /// <summary>Runs when the input is queued, but not a second time after the server's confirmation.</summary>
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

    /// <summary>Whether the input uses a slot.</summary>
    public virtual bool Uses(InventorySlotType slot) => false;

    /// <summary>Whether the input can run in a tick.</summary>
    public virtual bool IsDue(int tick) => ExecutionTick <= tick;

    /// <summary>Whether a due input is still valid. If its player has fallen since it was queued, it has to be possible for the fallen.</summary>
    public virtual bool Validate(out NetworkErrorType error)
    {
        error = PlayerObject.Exists() ? NetworkErrorType.None : NetworkErrorType.SceneObjectNull;
        return error == NetworkErrorType.None && (PlayerObject.GetComponent<HealthController>() is not { } health || !health.IsDead() || PreValidate(out error));
    }

    /// <summary>Called when a due input was not valid.</summary>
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

/// <summary>Carries out inputs of one kind.</summary>
public abstract class GameInputSystem<TInput> : GameInputSystem, ICarriesOut<TInput> where TInput : struct, IGameInput<TInput>
{
    protected TInput Input { get; private set; }

    public virtual void Setup(TInput input) => Input = input;

    /// <summary>On the server, refuses a client's input that was possible when it arrived.</summary>
    protected void Refuse()
    {
        if (IsReceived && PlayerObject.Exists())
            PlayerObject.GetComponent<GameInputController>()!.Refuse(Input, this, NetworkErrorType.None);
    }
}

/// <summary>A system that carries out inputs of a kind. Some systems implement it for several kinds.</summary>
public interface ICarriesOut<in TInput> where TInput : struct, IGameInput<TInput>
{
    /// <summary>Takes the input, before any other method is called.</summary>
    void Setup(TInput input);
}
