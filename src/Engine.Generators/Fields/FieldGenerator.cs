/*
 * Finds the types that need content code, gets their source from ContentTypeWriter and passes the
 * results to RegistryWriter for ContentRegistry.g.cs. Types arrive by three routes: members with
 * the field attribute, members with the bind or part attribute, and a syntax search for partial
 * classes that have a base list but no marked fields. The conditions of the routes exclude each
 * other, because AddSource fails on a file name that was already added.
 */
using System.Linq;
using Engine.Generators.Ui;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Fields;

/// <summary>Generates deep copies, field tables and the registry of types that content can name.</summary>
[Generator]
public sealed class FieldGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var marked = Marked(context, ContentFacts.Field);
        var shown = Marked(context, UiFacts.Bind).Collect().Combine(Marked(context, UiFacts.Part).Collect())
            .SelectMany(static (both, _) => both.Left.AddRange(both.Right));
        // These classes have no attribute to search for, so the first lambda filters nodes by
        // syntax alone and the second asks the slower semantic model only about the matches.
        var unmarked = context.SyntaxProvider
            .CreateSyntaxProvider(static (node, _) => IsPartialWithBase(node), static (match, _) => OfClassWithoutFields(match))
            .Where(static type => type != null);

        context.RegisterSourceOutput(marked, static (output, type) => output.AddSource(type!.FileName, type.Source));
        context.RegisterSourceOutput(shown, static (output, type) => output.AddSource(type!.FileName, type.Source));
        context.RegisterSourceOutput(unmarked, static (output, type) => output.AddSource(type!.FileName, type.Source));

        var names = marked.Collect().Combine(shown.Collect()).Combine(unmarked.Collect())
            .Select(static (found, _) => RegistryWriter.Write(found.Left.Left.Concat(found.Left.Right).Concat(found.Right)));
        context.RegisterSourceOutput(names, static (output, source) =>
        {
            if (source.Length > 0)
                output.AddSource("ContentRegistry.g.cs", source);
        });
    }

    private static IncrementalValuesProvider<GeneratedType?> Marked(IncrementalGeneratorInitializationContext context, string attribute) =>
        context.SyntaxProvider
            .ForAttributeWithMetadataName(attribute, static (_, _) => true, (match, _) => OfFirstField(match.TargetSymbol, attribute))
            .Where(static type => type != null);

    private static bool IsPartialWithBase(SyntaxNode node) =>
        node is TypeDeclarationSyntax { BaseList: not null } declaration
        && node is ClassDeclarationSyntax or RecordDeclarationSyntax
        && declaration.Modifiers.Any(SyntaxKind.PartialKeyword);

    /// <summary>Generates a type once, for its first marked field, although the generator is called for each mark.</summary>
    private static GeneratedType? OfFirstField(ISymbol member, string attribute)
    {
        // A member with both kinds of mark is left to the route of the field attribute, which
        // finds it as well.
        if (attribute != ContentFacts.Field && member.FindAttribute(ContentFacts.Field) != null)
            return null;

        var type = member.ContainingType;
        return SymbolEqualityComparer.Default.Equals(type.MarkedFields().FirstOrDefault(), member) && type.IsWhollyPartial() ? ContentTypeWriter.Write(type) : null;
    }

    private static GeneratedType? OfClassWithoutFields(GeneratorSyntaxContext match)
    {
        if (match.SemanticModel.GetDeclaredSymbol(match.Node) is not INamedTypeSymbol type || type.HasMarkedFields() || !type.IsGenerated() || !type.IsWhollyPartial())
            return null;

        // Several partial declarations of a class may have a base list, and each is matched; only
        // the first yields the source. The search cannot come up empty, since match.Node itself
        // qualifies.
        var first = type.DeclaringSyntaxReferences.Select(static reference => reference.GetSyntax()).First(IsPartialWithBase);
        return first == match.Node ? ContentTypeWriter.Write(type) : null;
    }
}
