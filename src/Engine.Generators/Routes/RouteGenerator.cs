using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Engine.Generators.Classes;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Routes;

/// <summary>Writes both ends of the routes that an interface lists: one that sends requests, and one that answers them.</summary>
[Generator]
public sealed class RouteGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor Unfit = new(
        "ENG050", "Routes carry messages", "{0} is no route: {1}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor Repeated = new(
        "ENG051", "Each route is written once", "{0} and {1} ({2}) have the same route \"{3}\"", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var files = context.SyntaxProvider
            .ForAttributeWithMetadataName(RouteFacts.Routes, static (_, _) => true, static (match, _) => Write((INamedTypeSymbol)match.TargetSymbol))
            .Where(static file => file.Source.Length > 0);
        context.RegisterSourceOutput(files, static (output, file) => output.AddSource(file.Name, file.Source));

        var methods = context.SyntaxProvider
            .ForAttributeWithMetadataName(RouteFacts.Routes, static (_, _) => true, static (match, _) => MethodsOf((INamedTypeSymbol)match.TargetSymbol).Select(EntryOf).ToImmutableArray())
            .SelectMany(static (found, _) => found)
            .Collect();
        context.RegisterSourceOutput(methods, Check);
    }

    private static IEnumerable<IMethodSymbol> MethodsOf(INamedTypeSymbol type) =>
        type.GetMembers().OfType<IMethodSymbol>().Where(static member => member is { IsStatic: false, MethodKind: MethodKind.Ordinary });

    private static (string Method, string Route, string? Problem, Place Place) EntryOf(IMethodSymbol method) =>
        ($"{method.ContainingType.Name}.{method.Name}", method.RouteOf(), method.ProblemOf(), Place.Of(method.DeclaringSyntaxReferences[0].GetSyntax()));

    private static void Check(SourceProductionContext output, ImmutableArray<(string Method, string Route, string? Problem, Place Place)> methods)
    {
        foreach (var method in methods.Where(static method => method.Problem != null))
            output.ReportDiagnostic(Diagnostic.Create(Unfit, method.Place.ToLocation(), method.Method, method.Problem));

        foreach (var same in methods.GroupBy(static method => method.Route))
        {
            var first = same.First();
            foreach (var other in same.Skip(1))
                output.ReportDiagnostic(Diagnostic.Create(Repeated, other.Place.ToLocation(), other.Method, first.Method, first.Place, other.Route));
        }
    }

    private static (string Name, string Source) Write(INamedTypeSymbol type)
    {
        if (MethodsOf(type).Any(static method => method.ProblemOf() != null))
            return ("", "");

        var (routes, sender, answers) = (new StringBuilder(), new StringBuilder(), new StringBuilder());
        foreach (var method in MethodsOf(type))
        {
            var answer = method.AnswerOf()!.Code();
            var args = method.Parameters.FirstOrDefault()?.Type.Code();
            routes.Append($"private static readonly global::Game.Account.Routes.Route {method.Name}Route = {method.RouteCode()};\n");
            sender.Append($"public {method.ReturnType.Code()} {method.Name}({(args == null ? "" : $"{args} args")}) => ")
                .Append($"global::Game.Account.Routes.RequestSenderExtensions.Ask<{answer}>(sender, {method.Name}Route, {(args == null ? "new global::Protos.DefaultArgs()" : "args")});\n");
            answers.Append(args == null
                ? $"dispatcher.Add<global::Protos.DefaultArgs, {answer}>({method.Name}Route, (caller, _) => make(caller).{method.Name}());\n"
                : $"dispatcher.Add<{args}, {answer}>({method.Name}Route, (caller, args) => make(caller).{method.Name}(args));\n");
        }

        var source = $$"""
            {{PartialWriter.Header}}
            namespace {{type.ContainingNamespace.ToDisplayString()}};

            /// <summary>Both ends of <see cref="{{type.Name}}"/>.</summary>
            public static class {{type.CompanionName()}}
            {
            {{routes}}
            extension({{type.Code()}})
            {
            /// <summary>Sends the requests there.</summary>
            public static {{type.Code()}} Over(global::Game.Account.Routes.IRequestSender sender) => new Sender(sender);
            }

            /// <summary>Lets handlers answer the requests, one made for each.</summary>
            public static void AddTo<TCaller>(global::Game.Account.Routes.Dispatcher<TCaller> dispatcher, global::System.Func<TCaller, {{type.Code()}}> make)
            {
            {{answers}}
            }

            private sealed class Sender(global::Game.Account.Routes.IRequestSender sender) : {{type.Code()}}
            {
            {{sender}}
            }
            }

            """;
        return (type.FileName("Routes"), source);
    }
}
