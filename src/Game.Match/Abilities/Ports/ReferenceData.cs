/*
 * Leads a node to its data indirectly: Id is an index into the graph's reference nodes, and the
 * reference found there has its own port to a data node.
 */
using System.Diagnostics.CodeAnalysis;

namespace Game.Match.Abilities;

/// <summary>Connects a node to a reference of the graph.</summary>
public sealed class ReferenceData : DataPortBase, IParsable<ReferenceData>
{
    public static readonly ReferenceData Unwired = new([]);

    private ReferenceData(string[] names) : base(names)
    {
    }

    /// <summary>Index of the reference; -1 without one.</summary>
    public int Id => Connections.Count > 0 ? Connections[0] : -1;

    public static ReferenceData Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var port) ? port : throw new FormatException($"\"{s}\" names no reference.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out ReferenceData result)
    {
        result = TryReadNames(s, out var names) && names.Length == 1 ? new ReferenceData(names) : null;
        return result != null;
    }

    /// <summary>
    /// Follows the reference one step. With Id 2, the result is the connections of reference node
    /// 2, or nothing if that is no AddReferenceNode. Both ports must be connected before: this one
    /// for a valid Id, the reference's own for a list that is not empty.
    /// </summary>
    internal override IReadOnlyList<int> GetSources(AbilityGraphItem graph) =>
        graph.ReferenceNodes[Id] is AddReferenceNode { Reference: var reference } ? reference.Connections : [];

    private protected override bool IsWireRequired => true;

    private protected override IReadOnlyList<GraphNode> NodesOf(AbilityGraphItem graph) => graph.ReferenceNodes;
}
