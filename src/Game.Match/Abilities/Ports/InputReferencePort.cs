/*
 * Points a reference at one data node of the graph, by the name parsed here and the index that
 * Connect finds for it.
 */
using System.Diagnostics.CodeAnalysis;

namespace Game.Match.Abilities;

/// <summary>Connects a reference to its data node.</summary>
public sealed class InputReferencePort : DataPortBase, IParsable<InputReferencePort>
{
    public static readonly InputReferencePort Unwired = new([]);

    private InputReferencePort(string[] names) : base(names)
    {
    }

    public static InputReferencePort Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var port) ? port : throw new FormatException($"\"{s}\" names no data node.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out InputReferencePort result)
    {
        // A list such as "#a, #b" gives null, since a reference has a single target.
        result = TryReadNames(s, out var names) && names.Length == 1 ? new InputReferencePort(names) : null;
        return result != null;
    }

    /// <summary>Index of the data node; -1 without one.</summary>
    public int GetReferencedNodeID() => Connections.Count > 0 ? Connections[0] : -1;

    /// <summary>
    /// Makes Connect throw for a port without names, so a reference left at Unwired stops its graph
    /// from being connected.
    /// </summary>
    private protected override bool IsWireRequired => true;

    private protected override IReadOnlyList<GraphNode> NodesOf(AbilityGraphItem graph) => graph.DataNodes;
}
