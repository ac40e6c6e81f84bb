/*
 * Runs one pipeline for each of the four member attributes and turns a networked type into one
 * generated file. OfFirstMember drops the matches of a type except that of its first network
 * member; for this one, SyncWriter and then CallWriter append to a shared buffer, which
 * PartialWriter wraps in the type's declaration.
 */
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Network;

/// <summary>Generates the synchronised fields and the remote calls of networked components.</summary>
[Generator]
public sealed class BehaviourGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        foreach (var attribute in new[] { NetworkFacts.Sync, NetworkFacts.ServerCall, NetworkFacts.ClientCall, NetworkFacts.TargetCall })
        {
            var types = context.SyntaxProvider
                .ForAttributeWithMetadataName(attribute, static (_, _) => true, static (match, _) => OfFirstMember(match.TargetSymbol))
                .Where(static source => source != null);
            context.RegisterSourceOutput(types, static (output, source) => output.AddSource(source!.FileName, source.Text));
        }
    }

    /// <summary>Generates a type once, for its first marked member.</summary>
    private static GeneratedSource? OfFirstMember(ISymbol member)
    {
        var type = member.ContainingType;
        // A type with one [Sync] property and two server calls matches three times, in two
        // pipelines. Only the first declared member yields a source, because the same file name
        // must not be added twice.
        if (!type.IsWhollyPartial() || !SymbolEqualityComparer.Default.Equals(type.NetworkMembers().First(), member))
            return null;

        var members = new StringBuilder("#nullable enable annotations\n");
        SyncWriter.Write(members, type);
        CallWriter.Write(members, type);
        return new GeneratedSource(type.FileName("Network"), PartialWriter.Wrap(
            type,
            members.ToString(),
            attributes: $"[global::Engine.Network.SyncFieldCount({type.CountSyncProperties()})]\n"));
    }
}
