namespace Game.Match.Abilities;

/// <summary>Connects a node to others of its graph.</summary>
/// <remarks>A port does not change once its graph is loaded, so all runs of the graph share it.</remarks>
public abstract class DataPortBase
{
    private readonly string[] _names;

    private protected DataPortBase(params string[] names) => _names = names;

    /// <summary>Indices of the connected nodes in their list.</summary>
    public IReadOnlyList<int> Connections { get; private set; } = [];

    /// <summary>True if the port makes no sense without a connection.</summary>
    private protected virtual bool IsWireRequired => false;

    /// <summary>Resolves the names of the connected nodes.</summary>
    /// <exception cref="InvalidOperationException">A name is unknown, or a required connection is missing.</exception>
    internal void Connect(AbilityGraphItem graph)
    {
        if (_names.Length == 0 && IsWireRequired)
            throw new InvalidOperationException($"The ability graph {graph.Name} has a reference to nothing.");

        if (_names.Length > 0 && Connections.Count == 0)
            Connections = Array.ConvertAll(_names, name => IndexOf(name, graph));
    }

    /// <summary>Indices of the data nodes that are read through the port.</summary>
    internal virtual IReadOnlyList<int> GetSources(AbilityGraphItem graph) => [];

    private protected abstract IReadOnlyList<GraphNode> NodesOf(AbilityGraphItem graph);

    /// <summary>Reads a list of node names, such as "#wait, #leap".</summary>
    private protected static bool TryReadNames(string? text, out string[] names)
    {
        names = text?.Split(',', StringSplitOptions.TrimEntries) ?? [];
        if (!Array.TrueForAll(names, static name => name.Length > 1 && name[0] == '#'))
            return false;

        names = Array.ConvertAll(names, static name => name[1..]);
        return names.Length > 0;
    }

    private int IndexOf(string name, AbilityGraphItem graph)
    {
        var nodes = NodesOf(graph);
        for (var i = 0; i < nodes.Count; i++)
        {
            if (nodes[i].Name == name)
                return i;
        }

        throw new InvalidOperationException($"{graph.Name} has no node \"#{name}\"{ContentProblem.Hint($"#{name}", nodes.Select(static node => $"#{node.Name}"))}");
    }
}
