using System.Collections;

namespace Game.Match.Abilities;

/// <summary>Finds the nodes that the ports of a new graph name.</summary>
internal static class GraphWiring
{
    public static void Connect(AbilityGraphItem graph)
    {
        Visit(graph, graph);
        GraphCircles.Refuse(graph);
    }

    private static void Visit(object owner, AbilityGraphItem graph)
    {
        var type = ContentTypes.Of(owner.GetType())!;
        foreach (var name in type.FieldNames)
            ConnectValue(type.FindField(name)!.Get(owner), graph);
    }

    private static void ConnectValue(object? value, AbilityGraphItem graph)
    {
        if (value is DataPortBase port)
        {
            port.Connect(graph);
        }
        else if (value is IContentRecord record)
        {
            Visit(record, graph);
        }
        else if (((value as IDictionary)?.Values ?? value as IList) is { } items)
        {
            foreach (var item in items)
                ConnectValue(item, graph);
        }
    }
}
