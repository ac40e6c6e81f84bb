/*
 * Sends a line of text from the server to the clients at the chosen moments of a node's run. Each
 * callback passes its own switch and label to Print, which checks them and asks Describe for the
 * text. Derived nodes override only Describe, to add a port's value, the player's layer or the
 * tick.
 */
using System.Globalization;

namespace Game.Match.Abilities;

/// <summary>Writes the progress of the server's run into the logs of the clients.</summary>
public partial class PrintLogNode : AbilityNodeBase
{
    [Field(Alias = "message")] public string LogMessage { get; set; } = "";

    /// <summary>
    /// Master switch: if false, Print sends nothing, whatever the four switches for the moments
    /// say. By default only entering is logged.
    /// </summary>
    [Field] public bool ShowInClient { get; set; } = true;

    [Field] public bool ShowOnEnter { get; set; } = true;

    [Field] public bool ShowOnTick { get; set; }

    [Field] public bool ShowShouldExit { get; set; }

    [Field] public bool ShowOnExit { get; set; }

    protected internal sealed override bool IsInstant => true;

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        Print(ShowOnEnter, "OnEnter:", abilityInstance);

    public sealed override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance) =>
        Print(ShowOnTick, $"OnTick: (Tick: {tick})", abilityInstance);

    /// <summary>
    /// Logs each time it is asked, and its answer is true even if nothing is printed, so logging
    /// does not hold up the graph.
    /// </summary>
    public sealed override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        Print(ShowShouldExit, "ShouldExit:", abilityInstance);
        return true;
    }

    public sealed override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        Print(ShowOnExit, "OnExit:", abilityInstance);

    protected virtual string Describe(IAbilityInstance abilityInstance) => LogMessage;

    private void Print(bool shows, string moment, IAbilityInstance abilityInstance)
    {
        // Describe is called only after all checks pass, so a silent node reads no port. With the
        // message "Hit", entering sends "OnEnter: Hit".
        if (shows && ShowInClient && abilityInstance.AbilitySystemObject.IsServer)
            abilityInstance.AbilitySystemObject.RpcPrintLog($"{moment} {Describe(abilityInstance)}");
    }
}

/// <summary>Also logs a value of the graph.</summary>
public abstract partial class PrintLogNode<T> : PrintLogNode
{
    [Field(Alias = "value")] public InputDataPort<T> LoggedValue { get; set; } = new();

    /// <summary>
    /// The invariant culture keeps the text the same on each machine: 1.5 is written with a point
    /// even where the system uses a comma.
    /// </summary>
    protected sealed override string Describe(IAbilityInstance abilityInstance) =>
        string.Create(CultureInfo.InvariantCulture, $"{LogMessage} {abilityInstance.GetData(LoggedValue)}");
}

public sealed partial class PrintLogNodeInt : PrintLogNode<int>;
public sealed partial class PrintLogNodeFloat : PrintLogNode<float>;

public sealed partial class PrintLogSceneObjectLayer : PrintLogNode
{
    [Dependency] private partial LayerNames LayerNames { get; }

    /// <summary>
    /// Reads the layer at the moment of printing and looks up its name by number.
    /// </summary>
    protected override string Describe(IAbilityInstance abilityInstance) =>
        $"{LogMessage} {LayerNames[abilityInstance.AbilitySystemObject.SceneObject.Layer]}";
}

public sealed partial class PrintLogCurrentTick : PrintLogNode
{
    protected override string Describe(IAbilityInstance abilityInstance) => $"{LogMessage} Tick: {abilityInstance.Tick}";
}
