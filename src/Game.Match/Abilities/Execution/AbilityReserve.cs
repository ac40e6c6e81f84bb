using Game.Match.Skills;

namespace Game.Match.Abilities;

/// <summary>An object pool: lets runs that are over be the next ones of their graphs, so that what a player does costs no memory.</summary>
[Reusable]
internal sealed partial class AbilityReserve(AbilitySystem system)
{
    /// <summary>By the steps that they copied: a graph that was edited has others.</summary>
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

    /// <summary>Gives a run the numbers of a skill for itself, until it is over.</summary>
    public NetworkData Lend(NetworkData numbers)
    {
        if (!_data.TryPop(out var data))
            data = new NetworkData();

        numbers.CopyTo(data);
        _lent.Add(data);
        return data;
    }

    /// <summary>Takes back what was lent; anything else belongs to others.</summary>
    public void Return(NetworkData? data)
    {
        if (data != null && _lent.Remove(data))
            _data.Push(data);
    }
}
