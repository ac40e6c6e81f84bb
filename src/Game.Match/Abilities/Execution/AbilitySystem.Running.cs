/*
 * Starts ability graphs and advances their runs tick by tick. RunAbility copies a graph, enters
 * its starting steps and queues the run; FixedUpdateLoop then steps each queued run and either
 * keeps it for the next tick or passes it to End. Runs of dynamic graphs are also registered by
 * graph id, so that a second request steers the running one and cancelling can find it. Both the
 * runs and the steps inside a run use a double queue: what is still active moves to the second
 * queue, and the swap at the end makes it the next tick's work.
 */
using System.Diagnostics.CodeAnalysis;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Abilities;

public sealed partial class AbilitySystem
{
    /// <summary>More steps than that in one tick are an error of the graph, which would hold up the match.</summary>
    private const int MostStepsPerTick = 1000;

    /// <summary>
    /// New runs join the main queue, so one that is started while FixedUpdateLoop is draining it
    /// gets its first tick in the same call.
    /// </summary>
    private readonly DoubleQueue<RunningInstance> _runningInstances = new();

    /// <summary>The runs that can be cancelled or steered, one for each graph.</summary>
    private readonly Dictionary<int, RunningInstance> _dynamicInstances = [];

    /// <summary>Runs the graph of a number; without such a graph, nothing.</summary>
    public void RunAbility(
        int abilityGraphId,
        InventorySlotGameInput? activeInput,
        NetworkData? data = null,
        IReadOnlyDictionary<string, float>? attributes = null,
        IReadOnlyDictionary<string, object>? triggerData = null)
    {
        if (TryFind(abilityGraphId, out var graph))
            RunAbility(graph, activeInput, data, attributes, triggerData);
    }

    /// <summary>Starts a run of a graph, or hands the input to the one that it steers.</summary>
    /// <remarks>A graph that can be cancelled or steered runs once at a time.</remarks>
    public void RunAbility(
        AbilityGraphItem abilityGraph,
        InventorySlotGameInput? activeInput,
        NetworkData? data = null,
        IReadOnlyDictionary<string, float>? attributes = null,
        IReadOnlyDictionary<string, object>? triggerData = null)
    {
        if (abilityGraph.IsDynamic && _dynamicInstances.TryGetValue(abilityGraph.Id, out var running))
        {
            // Without AllowInputOverwrite the new request is dropped and the current run goes on
            // unchanged.
            if (abilityGraph.AllowInputOverwrite)
                Steer(running, activeInput, data, attributes);

            return;
        }

        // Writing persistent data fails for a graph without an entry, so the entry must exist
        // before any step is entered. TryAdd keeps the values of earlier runs.
        _persistentData.TryAdd(abilityGraph.Id, []);
        var instance = new RunningInstance(this, abilityGraph.Copy())
        {
            GameInput = activeInput,
            Data = data,
            Attributes = attributes,
            TriggerData = triggerData,
            StartTick = GetStartTick(activeInput),
        };
        // References and data nodes are prepared before the starting steps, whose OnEnter may
        // already read them.
        foreach (var reference in instance.AbilityGraph.ReferenceNodes)
            reference.Initialize(instance);

        instance.InitializeDataNodes();
        GoToNext(this, instance, instance.AbilityGraph.StartingNodes.Connections);
        if (abilityGraph.IsDynamic)
        {
            // SetDynamicCooldown reads this multiplier when the run ends. A value that the caller
            // supplied is kept.
            if (data != null && !data.Has<float>(NetworkDataType.CooldownMultiplier))
                data.Set(GetCooldownMultiplier(instance), NetworkDataType.CooldownMultiplier);

            _dynamicInstances.Add(abilityGraph.Id, instance);
        }

        _runningInstances.EnqueueMain(instance);
    }

    /// <summary>What a player pressed counts from the press on.</summary>
    public static int GetStartTick(InventorySlotGameInput? activeInput) => activeInput switch
    {
        SpecialGameInput special => special.InputTick,
        ConsumableGameInput consumable => consumable.Tick,
        _ => Tick,
    };

    /// <summary>Enters steps of a run; they get their tick after those that wait already.</summary>
    public void GoToNext(AbilitySystem abilitySystem, IAbilityInstance instance, IReadOnlyList<int> nextNodes)
    {
        // Only instances created by this system fit; another implementation of the interface makes
        // the cast throw.
        var run = (RunningInstance)instance;
        for (var i = 0; i < nextNodes.Count; i++)
        {
            // The numbers in nextNodes are positions in the graph's Abilities list.
            var node = run.AbilityGraph.Abilities[nextNodes[i]];
            run.CurrentNode.EnqueueMain(node);
            node.OnEnter(abilitySystem, run);
        }
    }

    public void FixedUpdateLoop()
    {
        while (_runningInstances.CountMain() > 0)
        {
            // The run is taken out before it is stepped, so one that fails is in neither queue and
            // is not ticked again.
            var instance = _runningInstances.DequeueMain();
            try
            {
                CancelOnLock(instance);
                if (Step(instance))
                    _runningInstances.EnqueueAux(instance);
                else
                    End(instance, finished: true);
            }
            catch (Exception exception)
            {
                // One broken ability must not hold up the others.
                End(instance, finished: false);
                GameCore.Report(exception);
            }
        }

        // The main queue is empty by now; the swap makes the surviving runs the main queue for the
        // next call.
        _runningInstances.Invert();
    }

    private bool TryFind(int id, [NotNullWhen(true)] out AbilityGraphItem? graph)
    {
        graph = _config.GetAbilityWithId(id);
        return graph.Exists();
    }

    /// <summary>
    /// StartTick stays as it was, so a dynamic cooldown still counts from the first input. The
    /// steps that are already active remain queued beside the newly entered ones.
    /// </summary>
    private static void Steer(RunningInstance instance, InventorySlotGameInput? input, NetworkData? data, IReadOnlyDictionary<string, float>? attributes)
    {
        instance.GameInput = input;
        instance.Data = data;
        instance.Attributes = attributes;
        // Data nodes are set up again from the new input before the overwrite steps are entered.
        instance.InitializeDataNodes();
        instance.AbilitySystemObject.GoToNext(instance.AbilitySystemObject, instance, instance.AbilityGraph.InputOverwriteNodes.Connections);
    }

    /// <summary>
    /// Runs before Step, so that the steps can react to the cancellation in the same tick.
    /// </summary>
    private void CancelOnLock(RunningInstance instance)
    {
        if (instance.AbilityGraph.CancelOnMovementLock && MovementController.Exists() && MovementController.IsLockedStunOnTick(Tick))
            instance.CancelAbility();

        // A run without input has no slot to check, so a skill lock does not cancel it.
        if (instance.AbilityGraph.CancelOnSkillLock && instance.GameInput is { } input && InventoryController.Exists() && InventoryController.IsLockedStunOnTick(input.SlotType))
            instance.CancelAbility();
    }

    /// <summary>Gives every current step its tick; false when none is left.</summary>
    private bool Step(RunningInstance instance)
    {
        var nodes = instance.CurrentNode;
        for (var steps = 0; nodes.CountMain() > 0; steps++)
        {
            // Successors join the queue that is being drained, so a loop of steps that exit at
            // once would never empty it. After 1000 steps the next one throws, and FixedUpdateLoop
            // aborts the run.
            if (steps == MostStepsPerTick)
                throw new InvalidOperationException($"The ability graph {instance.AbilityGraph.Name} takes more than {MostStepsPerTick} steps in one tick.");

            var node = nodes.DequeueMain();
            node.OnTick(this, Tick, instance);
            if (node.ShouldExit(this, instance))
            {
                node.OnExit(this, instance);
                // The next steps are entered now and get their first tick within this same loop,
                // so a chain of instant steps completes in one tick.
                GoToNext(this, instance, node.GetNext(instance));
            }
            else
            {
                nodes.EnqueueAux(node);
            }
        }

        // Steps that did not exit become the main queue; if there are none, the run is over.
        nodes.Invert();
        return nodes.CountMain() > 0;
    }

    private void End(RunningInstance instance, bool finished)
    {
        var graph = instance.AbilityGraph;
        if (graph.IsDynamic)
        {
            // Frees the id, so that the next request starts a new run instead of steering this
            // one.
            _dynamicInstances.Remove(graph.Id);
            // Only runs that came to their end get a cooldown here, and only if an input tells
            // which slot to charge. Aborted runs get none.
            if (finished && IsServer && graph is { HasDynamicCooldown: true, NotifyCancelViaServer: false } && instance.GameInput is { } input)
                SetDynamicCooldown(instance, input.SlotType);
        }

        if (!finished)
        {
            // All steps of the graph are told, including those that were never entered, so OnBreak
            // must not assume that OnEnter ran.
            foreach (var node in graph.Abilities)
                node.OnBreak(this);
        }

        // Destroys the copy that RunAbility made for this run. It comes last because the code
        // above still reads the graph.
        graph.DestroyNow();
    }
}
