namespace Game.Match.Abilities;

/// <summary>A part of an ability graph that others name.</summary>
[Reusable]
public abstract partial class GraphNode
{
    /// <summary>What the graph's ports call the node; nodes that no port names need none.</summary>
    [Field] public string Name { get; set; } = "";

    /// <summary>What content can set on the node and is of a type.</summary>
    internal IEnumerable<T> GetFields<T>() where T : class
    {
        var type = ContentTypes.Of(GetType())!;
        return type.FieldNames.Select(name => type.FindField(name)!.Get(this)).OfType<T>().Distinct<T>(ReferenceEqualityComparer.Instance);
    }
}
