/*
 * Walks through all content fields of a graph, connects each port it meets and checks sounds and
 * required assets on the way. Visit handles the fields of one record, and ConnectValue goes back
 * to it for nested records. An exception leaves the graph unwired, so AbilitySystemConfig does not
 * list it by id.
 */
using System.Collections;

namespace Game.Match.Abilities;

/// <summary>Resolves the node names in the ports of a newly loaded graph.</summary>
internal static class GraphWiring
{
    public static void Connect(AbilityGraphItem graph)
    {
        Visit(graph, graph);
        // Has to come after Visit, because the search for cycles follows the connections that the
        // ports receive there.
        GraphCircles.Refuse(graph);
    }

    private static void Visit(object owner, AbilityGraphItem graph)
    {
        var type = ContentTypes.Of(owner.GetType())!;
        // The cast turns a negative index into a huge one, so one comparison covers both ends.
        // Without a sound list the length is 0 and no index passes.
        if (owner is IPlaysGraphSound { SoundId: var sound } && (uint)sound >= (graph.SoundDB.Exists() ? graph.SoundDB.AbilitySounds.Length : 0))
            throw new InvalidOperationException($"The ability graph {graph.Name} has no sound {sound}.");

        foreach (var name in type.FieldNames)
        {
            var field = type.FindField(name)!;
            var value = field.Get(owner);
            if (value == null && !field.IsOptional && typeof(EngineObject).IsAssignableFrom(field.Type))
                throw new InvalidOperationException($"A {type.Name} of the ability graph {graph.Name} lacks its {name}.");

            ConnectValue(value, graph);
        }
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
            // Covers lists, arrays and the values of dictionaries, but not their keys.
            foreach (var item in items)
                ConnectValue(item, graph);
        }
    }
}
