using System.Collections;
using System.Reflection;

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
        if (owner is IPlaysGraphSound { SoundId: var sound } && (uint)sound >= (graph.SoundDB.Exists() ? graph.SoundDB.AbilitySounds.Length : 0))
            throw new InvalidOperationException($"The ability graph {graph.Name} has no sound {sound}.");

        foreach (var name in type.FieldNames)
        {
            var field = type.FindField(name)!;
            var value = field.Get(owner);
            if (value == null && IsAssetRequired(field, type.Type))
                throw new InvalidOperationException($"A {type.Name} of the ability graph {graph.Name} lacks its {name}.");

            ConnectValue(value, graph);
        }
    }

    /// <summary>Nodes say with the type of a field whether they can do without what it names.</summary>
    private static bool IsAssetRequired(ContentField field, Type owner)
    {
        if (!typeof(EngineObject).IsAssignableFrom(field.Type))
            return false;

        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        var nullability = new NullabilityInfoContext();
        var state = owner.GetMember(field.Name, any) switch
        {
            [PropertyInfo property] => nullability.Create(property).ReadState,
            [FieldInfo known] => nullability.Create(known).ReadState,
            _ => NullabilityState.Unknown,
        };
        return state == NullabilityState.NotNull;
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
