/*
 * Generates a static companion class for each interface of routes and checks the routes of the
 * whole project. Write produces the class from three lists built in one pass over the methods: the
 * route fields, the methods of a client that sends requests, and the registrations with a
 * dispatcher. Separately, EntriesOf lists methods and pushes with their routes, and Check reports
 * invalid methods and repeated routes. Both take the methods from MethodsOf and the verdict from
 * ProblemOf, so an interface that gets no class has an error that says why.
 */
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Engine.Generators.Classes;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Routes;

/// <summary>Generates both ends of the routes in an interface: the client that sends requests, and the dispatcher that answers them.</summary>
[Generator]
public sealed class RouteGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor Unfit = new(
        "ENG050", "Routes carry messages", "{0} is no route: {1}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    /// <summary>
    /// The error is placed at the later member, and {2} tells where the first one is.
    /// </summary>
    private static readonly DiagnosticDescriptor Repeated = new(
        "ENG051", "Each route is written once", "{0} and {1} ({2}) have the same route \"{3}\"", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var files = context.SyntaxProvider
            .ForAttributeWithMetadataName(RouteFacts.Routes, static (_, _) => true, static (match, _) => Write((INamedTypeSymbol)match.TargetSymbol))
            .Where(static file => file.Source.Length > 0);
        context.RegisterSourceOutput(files, static (output, file) => output.AddSource(file.Name, file.Source));

        // Collected into one list, because two different interfaces may claim the same route.
        var methods = context.SyntaxProvider
            .ForAttributeWithMetadataName(RouteFacts.Routes, static (_, _) => true, static (match, _) => EntriesOf(match))
            .SelectMany(static (found, _) => found)
            .Collect();
        context.RegisterSourceOutput(methods, Check);
    }

    /// <summary>
    /// Ordinary leaves out the accessors of properties and events, which are methods to the
    /// compiler too.
    /// </summary>
    private static IEnumerable<IMethodSymbol> MethodsOf(INamedTypeSymbol type) =>
        type.GetMembers().OfType<IMethodSymbol>().Where(static member => member is { IsStatic: false, MethodKind: MethodKind.Ordinary });

    private static ImmutableArray<(string Member, string Route, string? Problem, Place Place)> EntriesOf(GeneratorAttributeSyntaxContext match)
    {
        var type = (INamedTypeSymbol)match.TargetSymbol;
        var methods = MethodsOf(type).Select(static method => (method.Name, method.RouteOf(), method.ProblemOf(), method.DeclaringSyntaxReferences[0].GetSyntax()));

        // A push may have the same route as a request, but not as another push.
        var pushes = type.GetMembers().OfType<IFieldSymbol>()
            .Where(static field => field.Type.Name == "Push")
            .Select(static field => (field.Name, Syntax: field.DeclaringSyntaxReferences[0].GetSyntax()))
            .Select(field => (field.Name, Route: RouteOfPush(field.Syntax, match.SemanticModel), Problem: (string?)null, field.Syntax))
            .Where(static push => push.Route.Length > 0);
        // Methods and pushes name the elements of their tuples differently, so they are read by
        // position: name, route, problem and syntax.
        return [.. methods.Concat(pushes).Select(member => ($"{type.Name}.{member.Item1}", member.Item2, member.Item3, Place.Of(member.Item4)))];
    }

    /// <summary>
    /// A field initialised with new("account.changed") gives "account.changed (push)", and the
    /// suffix keeps it out of the group of a request with the same route. The semantic model also
    /// resolves named constants. If the first argument is not a constant string, the result is
    /// empty and the field is left out.
    /// </summary>
    private static string RouteOfPush(SyntaxNode field, SemanticModel model) =>
        field is VariableDeclaratorSyntax { Initializer.Value: BaseObjectCreationExpressionSyntax { ArgumentList.Arguments: { Count: > 0 } arguments } }
        && model.GetConstantValue(arguments[0].Expression).Value is string route
            ? $"{route} (push)"
            : "";

    private static void Check(SourceProductionContext output, ImmutableArray<(string Member, string Route, string? Problem, Place Place)> members)
    {
        foreach (var member in members.Where(static member => member.Problem != null))
            output.ReportDiagnostic(Diagnostic.Create(Unfit, member.Place.ToLocation(), member.Member, member.Problem));

        // Three members with one route give two errors, both naming the first. A method that was
        // reported above as unfit still takes part here.
        foreach (var same in members.GroupBy(static member => member.Route))
        {
            var first = same.First();
            foreach (var other in same.Skip(1))
                output.ReportDiagnostic(Diagnostic.Create(Repeated, other.Place.ToLocation(), other.Member, first.Member, first.Place, other.Route));
        }
    }

    private static (string Name, string Source) Write(INamedTypeSymbol type)
    {
        // One invalid method stops the whole interface, because a client that lacks it would not
        // implement the interface. The check also ensures that each method below has an answer
        // type and at most one parameter.
        if (MethodsOf(type).Any(static method => method.ProblemOf() != null))
            return ("", "");

        var (routes, sender, answers) = (new StringBuilder(), new StringBuilder(), new StringBuilder());
        foreach (var method in MethodsOf(type))
        {
            var answer = method.AnswerOf()!.Code();
            // Null for a method without parameters. The client then sends an empty DefaultArgs in
            // its place, and the dispatcher receives it but does not pass it on.
            var args = method.Parameters.FirstOrDefault()?.Type.Code();
            routes.Append($"public static readonly global::Game.Account.Routes.Route<{answer}> {method.Name}Route = {method.RouteCode()};\n");
            // The name sender refers to the constructor parameter of the Sender class in the
            // template below.
            sender.Append($"public {method.ReturnType.Code()} {method.Name}({(args == null ? "" : $"{args} args")}) => ")
                .Append($"global::Game.Account.Routes.RequestSenderExtensions.Ask(sender, {method.Name}Route, {(args == null ? "new global::Protos.DefaultArgs()" : "args")});\n");
            answers.Append(args == null
                ? $"dispatcher.Add<global::Protos.DefaultArgs, {answer}>({method.Name}Route, (caller, _) => make(caller).{method.Name}());\n"
                : $"dispatcher.Add<{args}, {answer}>({method.Name}Route, (caller, args) => make(caller).{method.Name}(args));\n");
        }

        // With two dollar signs only double braces are filled in, so the single ones belong to the
        // generated code. Over is declared in an extension block and can therefore be called on
        // the interface, as in IAccount.Over(sender), as well as on the companion class, which
        // DependencyGenerator does.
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
