namespace Game.Match.Abilities;

/// <summary>A node of an ability graph that other nodes can refer to.</summary>
[Reusable]
public abstract partial class GraphNode
{
    /// <summary>Name by which ports refer to the node. Nodes without references need none.</summary>
    [Field] public string Name { get; set; } = "";

    /// <summary>Returns the values of one type that content can set on the node.</summary>
    internal IEnumerable<T> GetFields<T>() where T : class
    {
        var type = ContentTypes.Of(GetType())!;
        return type.FieldNames.Select(name => type.FindField(name)!.Get(this)).OfType<T>().Distinct<T>(ReferenceEqualityComparer.Instance);
    }
}
