/*
 * Names the data node that receives a node's result; SetData hands the value to the setter under
 * the index that Connect found.
 */
using System.Diagnostics.CodeAnalysis;

namespace Game.Match.Abilities;

/// <summary>Output of a node: writes a result into a data node.</summary>
public sealed class OutputDataPort<T> : DataPortBase, IParsable<OutputDataPort<T>>
{
    /// <summary>
    /// Lets a node leave its result unused: Connect accepts a port without names, and SetData then
    /// does nothing.
    /// </summary>
    public static readonly OutputDataPort<T> Unwired = new([]);

    private OutputDataPort(string[] names) : base(names)
    {
    }

    public static OutputDataPort<T> Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var port) ? port : throw new FormatException($"\"{s}\" names no data node.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out OutputDataPort<T> result)
    {
        // One name is required; "#a, #b" gives null, as does text without a "#".
        result = TryReadNames(s, out var names) && names.Length == 1 ? new OutputDataPort<T>(names) : null;
        return result != null;
    }

    public void SetData(IDataNodeSetter nodeDataSetter, T? value)
    {
        if (Connections.Count > 0)
            nodeDataSetter.SetData(Connections[0], value);
    }

    private protected override IReadOnlyList<GraphNode> NodesOf(AbilityGraphItem graph) => graph.DataNodes;
}
