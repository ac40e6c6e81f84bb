using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>Object pool of graph runs: a finished run is reused for the next one, so that abilities allocate no memory.</summary>
[Reusable]
internal sealed partial class AbilityReserve(AbilitySystem system)
{
    /// <summary>Idle runs by the original steps that they copied. An edited graph has new steps, so its old runs are not reused.</summary>
    private readonly Dictionary<List<AbilityNodeBase>, Stack<AbilitySystem.RunningInstance>> _runs = [];

    private readonly Stack<NetworkData> _data = new();
    private readonly HashSet<NetworkData> _lent = [];

    public AbilitySystem.RunningInstance Take(AbilityGraphItem graph) =>
        _runs.TryGetValue(graph.Abilities, out var idle) && idle.TryPop(out var run) ? run : new AbilitySystem.RunningInstance(system, graph);

    public void Keep(AbilitySystem.RunningInstance run)
    {
        run.StartOver();
        if (!_runs.TryGetValue(run.Origin, out var idle))
            _runs[run.Origin] = idle = new Stack<AbilitySystem.RunningInstance>();

        idle.Push(run);
    }

    /// <summary>Copies the numbers of a skill for one run. The run returns the copy when it ends.</summary>
    public NetworkData Lend(NetworkData numbers)
    {
        if (!_data.TryPop(out var data))
            data = new NetworkData();

        numbers.CopyTo(data);
        _lent.Add(data);
        return data;
    }

    /// <summary>Takes back a lent copy. Ignores data that was not lent from here.</summary>
    public void Return(NetworkData? data)
    {
        if (data != null && _lent.Remove(data))
            _data.Push(data);
    }
}
