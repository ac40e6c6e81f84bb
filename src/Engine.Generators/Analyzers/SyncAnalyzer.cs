/*
 * Checks classes with networked members against what the generated network code needs, and reports
 * ENG020 to ENG024 and ENG026. Check runs per named type and stops at once if NetworkMembers
 * yields nothing. It then judges each member alone, next the names of the calls together, and
 * finally the number of synchronised fields. CanEnd and IsPartial hold the longer conditions, and
 * Report places the message at the symbol concerned.
 */
using System.Collections.Immutable;
using System.Linq;
using Engine.Generators.Network;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Generators.Analyzers;

/// <summary>Checks the requirements of the code that is generated for networked components.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class SyncAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// The limit is the width of the change mask, one bit per field. The texts of TooMany repeat
    /// the number, so they have to change with it.
    /// </summary>
    private const int MostFields = 64;

    private static readonly DiagnosticDescriptor Partial = Error(
        "ENG020", "Networked members stand in partial classes", "{0} is synchronised or called remotely: declare it and the types around it partial, and the class a NetworkBehaviour");

    private static readonly DiagnosticDescriptor TooMany = Error(
        "ENG021", "A component has at most 64 synchronised fields", "{0} has {1} synchronised fields, its bases included; a change mask has 64 bits");

    private static readonly DiagnosticDescriptor Handler = Error(
        "ENG022", "Remote calls have a handler", "{0} needs a method On{0} with the arguments that travel; it runs at the other end");

    private static readonly DiagnosticDescriptor Repeated = Error(
        "ENG023", "Remote calls of a class differ in name", "{0} is declared twice; a call is known by its class and name");

    private static readonly DiagnosticDescriptor Reference = Error(
        "ENG024", "Objects are synchronised by number", "{0} can arrive before the object that it refers to: synchronise its NetId and look that up when it is needed");

    private static readonly DiagnosticDescriptor End = Error(
        "ENG026", "Lasting calls have an end", "{0} lasts until {1}, which has to be a [TargetCall], or a [ClientCall] on the same channel, 0 or 2, of this class; neither can be for viewers only");

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Partial, TooMany, Handler, Repeated, Reference, End];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(Check, SymbolKind.NamedType);
    }

    private static void Check(SymbolAnalysisContext context)
    {
        var type = (INamedTypeSymbol)context.Symbol;
        var members = type.NetworkMembers().ToArray();
        if (members.Length == 0)
            return;

        // This belongs to the type, not to one member: if it is false, each networked member gets
        // the report, even one that is partial itself.
        var isPlaced = type.DerivesFrom("Engine.Network.NetworkBehaviour") && type.IsWhollyPartial();
        foreach (var member in members)
        {
            // "or" joins the two patterns before "&&" applies, so properties and methods alike are
            // tested for partial.
            if (!isPlaced || (member is IPropertySymbol or IMethodSymbol && !IsPartial(member)))
                Report(context, Partial, member, member.Name);

            if (member is IPropertySymbol property && property.Type.CanBeDestroyed())
                Report(context, Reference, member, member.Name);

            // Only the name is compared, and only among the members that the type itself declares:
            // a call Fire needs an OnFire in the same class, not in a base.
            if (member is IMethodSymbol call && type.GetMembers("On" + call.Name).Length == 0)
                Report(context, Handler, call, call.Name);

            // A call for which EndOf gives null does not last and needs no partner. Otherwise the
            // named end has to be among the networked methods of this class, and CanEnd has to
            // accept it.
            if (member is IMethodSymbol lasting && lasting.EndOf() is { } end && !members.OfType<IMethodSymbol>().Any(other => other.Name == end && CanEnd(other, lasting)))
                Report(context, End, lasting, lasting.Name, end);
        }

        // Overloads count as repeated too, because only names are grouped. A name declared three
        // times gives one report, at the last declaration.
        foreach (var repeated in members.OfType<IMethodSymbol>().GroupBy(static call => call.Name).Where(static calls => calls.Count() > 1))
            Report(context, Repeated, repeated.Last(), repeated.Key);

        // 64 fields pass, 65 are reported. The count is only taken if SyncProperties yields
        // something for this type.
        if (type.SyncProperties().Length > 0 && type.CountSyncProperties() is > MostFields and var count)
            Report(context, TooMany, type, type.Name, count);
    }

    /// <summary>
    /// With the lasting call on channel 2, a Client call on channel 2 or a Target call on whichever
    /// channel can end it, but a Client call on channel 0 cannot. A lasting call on an odd channel
    /// has no valid end, so it is reported whatever it names.
    /// </summary>
    private static bool CanEnd(IMethodSymbol call, IMethodSymbol lasting) =>
        (call.CallKind() == "Target" || (call.CallKind() == "Client" && call.ChannelOf() == lasting.ChannelOf())) && lasting.ChannelOf() % 2 == 0
        && !call.IsForViewers() && !lasting.IsForViewers();

    /// <summary>
    /// One declaration with the modifier is enough, since C# demands it on both halves of a partial
    /// member.
    /// </summary>
    private static bool IsPartial(ISymbol member) =>
        member.DeclaringSyntaxReferences.Any(static reference =>
            reference.GetSyntax() is MemberDeclarationSyntax declaration && declaration.Modifiers.Any(SyntaxKind.PartialKeyword));

    private static void Report(SymbolAnalysisContext context, DiagnosticDescriptor rule, ISymbol symbol, params object[] arguments) =>
        context.ReportDiagnostic(Diagnostic.Create(rule, symbol.Locations.FirstOrDefault(), arguments));

    private static DiagnosticDescriptor Error(string id, string title, string message) =>
        new(id, title, message, "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);
}
