using Engine.Ui;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>All ability graphs of the game.</summary>
public sealed partial class AbilitySystemConfig : DataAsset
{
    [Field] private List<AbilityGraphItem> _abilityGraphItems = [];

    private readonly Dictionary<int, AbilityGraphItem> _abilityGraphItemsMap = [];

    /// <summary>The graph of a number; without one, reports that and gives none.</summary>
    public AbilityGraphItem? GetAbilityWithId(int id)
    {
        if (_abilityGraphItemsMap.TryGetValue(id, out var graph))
            return graph;

        GameCore.Report(new KeyNotFoundException($"There is no ability graph {id}."));
        return null;
    }

    public Sprite? GetSprite(int id) => _abilityGraphItemsMap[id].Sprite;

    protected override void OnLoad()
    {
        _abilityGraphItemsMap.Clear();
        foreach (var graph in _abilityGraphItems)
            _abilityGraphItemsMap.TryAdd(graph.Id, graph);
    }
}
