namespace Game.Match.Abilities;

/// <summary>Rejects graphs that would never end: cycles of steps within one tick, and values computed from themselves.</summary>
internal sealed class GraphCircles
{
    private readonly Func<int, IEnumerable<int>> _next;
    private readonly HashSet<int> _onTheWay = [];
    private readonly HashSet<int> _done = [];

    private GraphCircles(Func<int, IEnumerable<int>> next) => _next = next;

    /// <exception cref="InvalidOperationException">The graph contains a cycle.</exception>
    public static void Refuse(AbilityGraphItem graph)
    {
        if (Find(graph.Abilities, step => PortsAtOnce(step).SelectMany(static port => port.Connections)) is { } step)
            throw new InvalidOperationException($"The steps of the ability graph {graph.Name} lead in a circle at #{step.Name} without taking any time.");

        if (Find(graph.DataNodes, value => value.GetFields<DataPortBase>().SelectMany(port => port.GetSources(graph))) is { } value)
            throw new InvalidOperationException($"The ability graph {graph.Name} works out #{value.Name} from itself.");
    }

    private static T? Find<T>(List<T> nodes, Func<T, IEnumerable<int>> next) where T : GraphNode
    {
        var search = new GraphCircles(place => next(nodes[place]));
        return Enumerable.Range(0, nodes.Count).Select(search.Follow).FirstOrDefault(static found => found != null) is { } place ? nodes[place] : null;
    }

    /// <summary>Finds a cycle by depth-first search from a node, and returns one of the cycle's nodes.</summary>
    private int? Follow(int place)
    {
        if (_done.Contains(place))
            return null;

        if (!_onTheWay.Add(place))
            return place;

        foreach (var next in _next(place))
        {
            if (Follow(next) is { } found)
                return found;
        }

        _onTheWay.Remove(place);
        _done.Add(place);
        return null;
    }

    private static IEnumerable<AbilityFlowPort> PortsAtOnce(AbilityNodeBase node) =>
        node.IsInstant ? node.GetFields<AbilityFlowPort>() : node.Fork is { } fork ? [fork] : [];
}
