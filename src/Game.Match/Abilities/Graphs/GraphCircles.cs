namespace Game.Match.Abilities;

/// <summary>Refuses graphs whose steps lead in a circle within one tick, which would never end.</summary>
internal sealed class GraphCircles
{
    private readonly AbilityGraphItem _graph;
    private readonly HashSet<int> _onTheWay = [];
    private readonly HashSet<int> _done = [];

    private GraphCircles(AbilityGraphItem graph) => _graph = graph;

    /// <exception cref="InvalidOperationException">There is such a circle.</exception>
    public static void Refuse(AbilityGraphItem graph)
    {
        var search = new GraphCircles(graph);
        for (var i = 0; i < graph.Abilities.Count; i++)
            search.Follow(i);
    }

    private void Follow(int step)
    {
        if (_done.Contains(step))
            return;

        var node = _graph.Abilities[step];
        if (!_onTheWay.Add(step))
            throw new InvalidOperationException($"The steps of the ability graph {_graph.Name} lead in a circle at #{node.Name} without taking any time.");

        foreach (var port in PortsAtOnce(node))
        {
            foreach (var next in port.Connections)
                Follow(next);
        }

        _onTheWay.Remove(step);
        _done.Add(step);
    }

    private static IEnumerable<AbilityFlowPort> PortsAtOnce(AbilityNodeBase node)
    {
        if (!node.IsInstant)
            return node.Fork is { } fork ? [fork] : [];

        var type = ContentTypes.Of(node.GetType())!;
        return type.FieldNames.Select(name => type.FindField(name)!.Get(node)).OfType<AbilityFlowPort>();
    }
}
