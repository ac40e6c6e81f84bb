/*
 * Holds either the name of one data node or a constant, which is decided when the text is parsed.
 * Once Connect has turned the name into an index, GetData reads that node through the getter;
 * without a connection it returns the constant.
 */
using System.Diagnostics.CodeAnalysis;

namespace Game.Match.Abilities;

/// <summary>Input of a node: a constant, or the value of a data node, which is read on each use.</summary>
public sealed class InputDataPort<T> : DataPortBase, IParsable<InputDataPort<T>>
{
    public InputDataPort(T? defaultValue = default) => DefaultValue = defaultValue;

    private InputDataPort(string[] names) : base(names)
    {
    }

    /// <summary>Value of the port without a connection.</summary>
    public T? DefaultValue { get; }

    public static InputDataPort<T> Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var port) ? port : throw new FormatException($"\"{s}\" is neither a node nor {ValueText.Describe(typeof(T))}.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out InputDataPort<T> result)
    {
        result = null;
        // Text that consists of node names is not tried as a constant: "#a" gives a port with one
        // name, "#a, #b" fails, and "5" goes on to ValueText.
        if (TryReadNames(s, out var names))
            result = names.Length == 1 ? new InputDataPort<T>(names) : null;
        else if (s != null && ValueText.TryRead(typeof(T), s, out var value))
            result = new InputDataPort<T>((T?)value);

        return result != null;
    }

    public T? GetData(IDataNodeGetter nodeDataGetter) => Connections.Count > 0 ? nodeDataGetter.GetData<T>(Connections[0]) : DefaultValue;

    internal override IReadOnlyList<int> GetSources(AbilityGraphItem graph) => Connections;

    private protected override IReadOnlyList<GraphNode> NodesOf(AbilityGraphItem graph) => graph.DataNodes;
}
