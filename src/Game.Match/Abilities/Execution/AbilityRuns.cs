using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>The running ability graphs of one player.</summary>
[Reusable]
internal sealed partial class AbilityRuns(AbilitySystem system)
{
    /// <summary>Limit that stops an endless loop in a graph before it blocks the match.</summary>
    private const int MostStepsPerTick = 1000;

    private const float Percent = 100;

    private readonly AbilitySystem.DoubleQueue<AbilitySystem.RunningInstance> _running = new();

    /// <summary>Runs of graphs that can be cancelled or steered, by graph id. Each such graph runs only once at a time.</summary>
    private readonly Dictionary<int, AbilitySystem.RunningInstance> _dynamic = [];

    /// <summary>Number of further runs that can start, by the ids of graphs that limit it.</summary>
    private readonly Dictionary<int, int> _runsLeft = [];

    /// <summary>
    /// The run that the player's last input started, if any. On the player's own client it is a prediction that the server may refuse.
    /// </summary>
    public AbilitySystem.RunningInstance? LastPressed { get; set; }

    public AbilityReserve Reserve { get; } = new(system);

    /// <summary>Finds the run of a graph that can be cancelled or steered.</summary>
    public AbilitySystem.RunningInstance? Find(int graphId) => _dynamic.GetValueOrDefault(graphId);

    /// <summary>Whether as many runs of a graph last as it allows.</summary>
    public bool IsExhausted(int graphId) => _runsLeft.TryGetValue(graphId, out var left) && left <= 0;

    public void Add(AbilitySystem.RunningInstance run)
    {
        CountLeft(run.AbilityGraph, -1);
        if (run.GameInput is { IsShot: false })
            LastPressed = run;

        try
        {
            Begin(run);
            _running.EnqueueMain(run);
        }
        catch (Exception exception)
        {
            End(run, finished: false);
            GameCore.Report(exception);
        }
    }

    private void Begin(AbilitySystem.RunningInstance run)
    {
        foreach (var reference in run.AbilityGraph.ReferenceNodes)
            reference.Initialize(run);

        run.InitializeDataNodes();
        system.GoToNext(system, run, run.AbilityGraph.StartingNodes.Connections);
        if (run.AbilityGraph.IsDynamic)
        {
            if (run.Data is { } data && !data.Has<float>(NetworkDataType.CooldownMultiplier))
                data.Set(AbilitySystem.GetCooldownMultiplier(run), NetworkDataType.CooldownMultiplier);

            _dynamic.Add(run.AbilityGraph.Id, run);
        }
    }

    public void Step()
    {
        while (_running.CountMain() > 0)
        {
            var run = _running.DequeueMain();
            try
            {
                CancelOnLock(run);
                if (run.IsTakenBack)
                    End(run, finished: false);
                else if (Step(run))
                    _running.EnqueueAux(run);
                else
                    End(run, finished: true);
            }
            catch (Exception exception)
            {
                // An error in one ability must not stop the others.
                End(run, finished: false);
                GameCore.Report(exception);
            }
        }

        _running.Invert();
    }

    /// <summary>Ends the run that the player's last input started, because the server refused the input.</summary>
    public void TakeBack()
    {
        if (LastPressed is { } run)
            run.IsTakenBack = true;
    }

    /// <summary>Ends a run early.</summary>
    public void Cancel(AbilityGraphItem graph, InventorySlotType slot, bool byInput)
    {
        if (!system.CanCancel(graph))
        {
            Log.Error("Trying to cancel an ability that is not cancelable.");
            return;
        }

        var run = _dynamic[graph.Id];
        if (system.IsServer && graph.HasDynamicCooldown)
            SetCooldown(run, slot);

        if (byInput)
            run.CancelAbilityByInput();
        else
            run.CancelAbility();
    }

    public void CancelWhere(Predicate<AbilityGraphItem> ends, bool finishesLeap = false)
    {
        foreach (var run in _dynamic.Values)
        {
            if (!ends(run.AbilityGraph))
                continue;

            if (finishesLeap)
                run.CancelAbilityByInput();
            else
                run.CancelAbility();
        }
    }

    /// <summary>Aborts all runs.</summary>
    public void Clear()
    {
        while (_running.CountMain() > 0)
            End(_running.DequeueMain(), finished: false);
    }

    /// <summary>Minimum length of a run when its cooldown is computed, in ticks.</summary>
    private static int LeastTicks(AbilitySystem.RunningInstance run)
    {
        if (!run.TryGetData(NetworkDataType.MinCooldownPercentage, out float percentage))
            return 0;

        var milliseconds = percentage / Percent * run.GetData<short>(NetworkDataType.Duration);
        return GameCore.ToTicks((int)MathF.Round(milliseconds));
    }

    private void CancelOnLock(AbilitySystem.RunningInstance run)
    {
        if (run.AbilityGraph.CancelOnMovementLock && system.MovementController.Exists() && system.MovementController.IsLockedStunOnTick(GameCore.Tick))
            run.CancelAbility();

        if (run.AbilityGraph.CancelOnSkillLock && run.GameInput is { } input
            && system.InventoryController.Exists() && system.InventoryController.IsLockedStunOnTick(input.SlotType))
            run.CancelAbility();
    }

    /// <summary>Ticks every active step; returns false when none is left.</summary>
    private bool Step(AbilitySystem.RunningInstance run)
    {
        var nodes = run.CurrentNode;
        for (var steps = 0; nodes.CountMain() > 0; steps++)
        {
            if (steps == MostStepsPerTick)
                throw new InvalidOperationException($"The ability graph {run.AbilityGraph.Name} takes more than {MostStepsPerTick} steps in one tick.");

            var node = nodes.DequeueMain();
            node.OnTick(system, GameCore.Tick, run);
            if (node.ShouldExit(system, run))
            {
                node.OnExit(system, run);
                system.GoToNext(system, run, node.GetNext(run));
            }
            else
            {
                nodes.EnqueueAux(node);
            }
        }

        nodes.Invert();
        return nodes.CountMain() > 0;
    }

    private void End(AbilitySystem.RunningInstance run, bool finished)
    {
        if (LastPressed == run)
            LastPressed = null;

        var graph = run.AbilityGraph;
        CountLeft(graph, 1);
        if (graph.IsDynamic)
        {
            _dynamic.Remove(graph.Id);
            if (finished && system.IsServer && graph is { HasDynamicCooldown: true, NotifyCancelViaServer: false } && run.GameInput is { } input)
                SetCooldown(run, input.SlotType);
        }

        if (!finished)
            Break(run);

        Reserve.Return(run.Data);
        if (finished)
            Reserve.Keep(run);
    }

    private void Break(AbilitySystem.RunningInstance run)
    {
        foreach (var node in run.AbilityGraph.Abilities)
        {
            try
            {
                node.OnBreak(system, run);
            }
            catch (Exception exception)
            {
                GameCore.Report(exception);
            }
        }

        run.GiveBack();
    }

    private void CountLeft(AbilityGraphItem graph, int change)
    {
        if (graph.MaxRuns > 0)
            _runsLeft[graph.Id] = _runsLeft.GetValueOrDefault(graph.Id, graph.MaxRuns) + change;
    }

    /// <summary>Sets a cooldown in proportion to the length of the run.</summary>
    private void SetCooldown(AbilitySystem.RunningInstance run, InventorySlotType slot)
    {
        if (!system.InventoryController.Exists())
            return;

        var elapsed = Math.Max(GameCore.Tick - run.StartTick, LeastTicks(run));
        var cooldown = (int)(run.GetData<float>(NetworkDataType.CooldownMultiplier) * elapsed);
        var latency = system.GetComponent<PlayerLatencyController>() is { } reported ? reported.TicksLatency : 0;
        system.InventoryController.SetReady(slot, GameCore.Tick + cooldown + latency);
    }
}
