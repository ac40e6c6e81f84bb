/*
 * Parses a list of "#name" entries into a port, whose names Connect later turns into indices in
 * the graph's list of abilities.
 */
using System.Diagnostics.CodeAnalysis;

namespace Game.Match.Abilities;

/// <summary>Connects a step to the next ones.</summary>
public sealed class AbilityFlowPort : DataPortBase, IParsable<AbilityFlowPort>
{
    /// <summary>
    /// Has no names, so connecting it changes nothing and one instance can be shared.
    /// </summary>
    public static readonly AbilityFlowPort Unwired = new([]);

    private AbilityFlowPort(string[] names) : base(names)
    {
    }

    public static AbilityFlowPort Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var port) ? port : throw new FormatException($"\"{s}\" names no nodes.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, [MaybeNullWhen(false)] out AbilityFlowPort result)
    {
        // Several names are allowed here: "#wait, #leap" gives two connections in that order.
        result = TryReadNames(s, out var names) ? new AbilityFlowPort(names) : null;
        return result != null;
    }

    private protected override IReadOnlyList<GraphNode> NodesOf(AbilityGraphItem graph) => graph.Abilities;
}
