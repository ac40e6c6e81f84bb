using Engine.Ui;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>All ability graphs of the game.</summary>
public sealed partial class AbilitySystemConfig : DataAsset
{
    [Field] private List<AbilityGraphItem> _abilityGraphItems = [];

    private readonly Dictionary<int, AbilityGraphItem> _abilityGraphItemsMap = [];

    public IReadOnlyList<AbilityGraphItem> Graphs => _abilityGraphItems;

    /// <summary>Returns the graph with this id. If there is none, logs an error and returns null.</summary>
    public AbilityGraphItem? GetAbilityWithId(int id)
    {
        if (_abilityGraphItemsMap.TryGetValue(id, out var graph))
            return graph;

        GameCore.Report(new KeyNotFoundException($"There is no ability graph {id}."));
        return null;
    }

    /// <summary>Returns the icon of a graph; null for an unknown id.</summary>
    public Sprite? GetSprite(int id) => _abilityGraphItemsMap.TryGetValue(id, out var graph) ? graph.Sprite : null;

    protected override void OnLoad()
    {
        _abilityGraphItemsMap.Clear();
        foreach (var graph in _abilityGraphItems)
        {
            if (graph.IsWired)
                _abilityGraphItemsMap.TryAdd(graph.Id, graph);
        }
    }
}
