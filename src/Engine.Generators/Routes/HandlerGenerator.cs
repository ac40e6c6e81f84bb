/*
 * Writes the constructor of each marked dispatcher, which registers the handler classes that can
 * be made from its caller type. One pipeline prepares the text of the dispatchers, the other lists
 * every pair of a class and a routes interface it implements, and both are collected because a
 * match needs the complete lists. Write then compares the constructor parameters of each handler
 * with the caller type, reports misfits and duplicates, and fills the registrations into the
 * prepared text. These call the AddTo method that RouteGenerator generates for each interface.
 */
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Engine.Generators.Classes;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Routes;

/// <summary>Collects the request handlers of a project for its dispatcher, which creates them from the caller of a request.</summary>
[Generator]
public sealed class HandlerGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor Unserved = new(
        "ENG052", "Handlers are made from their caller", "{0} answers no request: its constructor takes more than {1}, which is all that handlers are made from", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor Repeated = new(
        "ENG053", "Each route has one handler", "{0} and {1} both answer the routes of {2}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var dispatchers = context.SyntaxProvider
            .ForAttributeWithMetadataName(RouteFacts.Handlers, static (_, _) => true, static (match, _) => DispatcherOf((INamedTypeSymbol)match.TargetSymbol))
            .Collect();
        // This cheap test of the syntax spares most classes the semantic lookup. A part of a
        // partial class without a base list is passed over, but the part that names the interface
        // is found.
        var handlers = context.SyntaxProvider
            .CreateSyntaxProvider(static (node, _) => node is ClassDeclarationSyntax { BaseList: not null }, static (match, _) => HandlersOf(match))
            .SelectMany(static (found, _) => found)
            .Collect();
        context.RegisterSourceOutput(dispatchers.Combine(handlers), static (output, found) => Write(output, found.Left, found.Right));
    }

    private static (string File, string Head, string Caller) DispatcherOf(INamedTypeSymbol type)
    {
        // The caller is the type argument of the nearest base named Dispatcher, so
        // Dispatcher<Player> gives the code of Player.
        var caller = type.BasesAndSelf().FirstOrDefault(static level => level is { Name: "Dispatcher", TypeArguments.Length: 1 })?.TypeArguments[0].Code() ?? "";
        // The handlers are not known yet at this point, so $handlers$ marks the place where Write
        // puts them. It stands directly before the brace because each registration ends with its
        // own line break.
        return (type.FileName("Handlers"), PartialWriter.Wrap(type, $"public {type.Name}()\n{{\n$handlers$}}\n"), caller);
    }

    private static ImmutableArray<(string Class, string Interface, string Companion, string Takes, Place Place)> HandlersOf(GeneratorSyntaxContext match)
    {
        // Abstract and generic classes cannot be created by a plain "new Class(caller)".
        if (match.SemanticModel.GetDeclaredSymbol(match.Node) is not INamedTypeSymbol { IsAbstract: false, IsGenericType: false } type)
            return [];

        // Only the first constructor counts. One that takes a Player and a Clock gives both type
        // names joined by ";", which Write splits again to see whether the caller is among them.
        var takes = string.Join(";", type.InstanceConstructors[0].Parameters.Select(static parameter => parameter.Type.Code()));
        // A class that implements two interfaces of routes gives two entries and is registered
        // once for each.
        return [.. type.AllInterfaces.Where(static level => level.HasRoutes()).Select(level => (type.Code(), level.Name, level.CompanionCode(), takes, Place.Of(match.Node)))];
    }

    private static void Write(
        SourceProductionContext output,
        ImmutableArray<(string File, string Head, string Caller)> dispatchers,
        ImmutableArray<(string Class, string Interface, string Companion, string Takes, Place Place)> handlers)
    {
        foreach (var dispatcher in dispatchers)
        {
            // Classes whose constructor does not take the caller at all are no handlers, for example test doubles of a server.
            foreach (var handler in handlers.Where(handler => handler.Takes != dispatcher.Caller && handler.Takes.Split(';').Contains(dispatcher.Caller)))
                output.ReportDiagnostic(Diagnostic.Create(Unserved, handler.Place.ToLocation(), handler.Class, dispatcher.Caller));

            // A partial class is found once for each of its parts.
            var own = handlers.Where(handler => handler.Takes == dispatcher.Caller).GroupBy(static handler => (handler.Class, handler.Companion)).Select(static parts => parts.First()).ToArray();
            // With three handlers for one interface, the second and the third are reported, each
            // against the first.
            foreach (var same in own.GroupBy(static handler => handler.Companion))
            {
                foreach (var other in same.Skip(1))
                    output.ReportDiagnostic(Diagnostic.Create(Repeated, other.Place.ToLocation(), other.Class, same.First().Class, other.Interface));
            }

            var code = new StringBuilder();
            foreach (var handler in own)
                code.Append($"{handler.Companion}.AddTo(this, static caller => new {handler.Class}(caller));\n");

            // Added even if there are no handlers; the constructor then has an empty body.
            output.AddSource(dispatcher.File, dispatcher.Head.Replace("$handlers$", code.ToString()));
        }
    }
}
