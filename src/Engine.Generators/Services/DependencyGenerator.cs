/*
 * Writes the bodies of partial properties that fetch a service from the current runtime. Write is
 * called for each marked property: it returns an error for one of the wrong form, the code for the
 * whole type if the property is its first fit one, and otherwise nothing. LookUp chooses the
 * expression by the property's type, which also decides whether a missing service is tolerated.
 */
using System.Linq;
using System.Text;
using Engine.Generators.Classes;
using Engine.Generators.Routes;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Services;

/// <summary>Generates the getters of properties marked with DependencyAttribute.</summary>
[Generator]
public sealed class DependencyGenerator : IIncrementalGenerator
{
    private const string Attribute = "Engine.DependencyAttribute";

    /// <summary>
    /// The doubled braces become single ones when the message is formatted, so it shows a line that
    /// can be copied, such as "partial IClock Clock { get; }".
    /// </summary>
    private static readonly DiagnosticDescriptor Unfit = new(
        "ENG005", "Dependencies are partial and only read", "{0} depends on a service: write it as \"partial {1} {0} {{ get; }}\"", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var found = context.SyntaxProvider.ForAttributeWithMetadataName(Attribute, static (_, _) => true, static (match, _) => Write((IPropertySymbol)match.TargetSymbol, match.TargetNode));
        context.RegisterSourceOutput(found, static (output, type) =>
        {
            // If both Unfit and File are null, the property is a later one whose code is already
            // in the file of the first.
            if (type.Unfit is { } property)
                output.ReportDiagnostic(Diagnostic.Create(Unfit, property.Place.ToLocation(), property.Name, property.Type));
            else if (type.File != null)
                output.AddSource(type.File, type.Code);
        });
    }

    private static bool IsFit(IPropertySymbol property) => property is { IsPartialDefinition: true, SetMethod: null };

    /// <summary>Generates a type once, for its first dependency.</summary>
    private static (string? File, string Code, (string Name, string Type, Place Place)? Unfit) Write(IPropertySymbol first, SyntaxNode node)
    {
        if (!IsFit(first))
            return (null, "", (first.Name, first.Type.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat), Place.Of(node)));

        var type = first.ContainingType;
        // Only fit properties are counted. If A is unfit and B and C are fit, A gets an error, B
        // writes B and C, and C returns nothing. With A in the array, no call would match the
        // first entry and write the file.
        var properties = type.GetMembers().OfType<IPropertySymbol>().Where(static member => IsFit(member) && member.FindAttribute(Attribute) != null).ToArray();
        if (!SymbolEqualityComparer.Default.Equals(properties.FirstOrDefault(), first))
            return (null, "", null);

        var code = new StringBuilder();
        foreach (var property in properties)
        {
            // Written as an expression body, so the generated property asks the runtime again on
            // each read and keeps no copy.
            code.Append($"{Declarations.ModifiersOf(property)} {property.Type.AnnotatedCode()} {property.Name} => {LookUp(property.Type)};\n");
        }

        return (type.FileName("Dependencies"), PartialWriter.Wrap(type, code.ToString()), null);
    }

    private static string LookUp(ITypeSymbol type)
    {
        const string Runtime = "global::Engine.Runtime.Current";
        // Tested before the routes, so a nullable interface of routes gives null when nothing is
        // found and is not replaced by a client.
        if (type.NullableAnnotation == NullableAnnotation.Annotated)
            return $"{Runtime}.Find<{type.Code()}>()";

        // An interface of routes uses the present request sender, unless a test has set an object in its place.
        return type.HasRoutes()
            ? $"{Runtime}.Find<{type.Code()}>() ?? {type.CompanionCode()}.Over({Runtime}.Get<global::Game.Account.Routes.IRequestSender>())"
            : $"{Runtime}.Get<{type.Code()}>()";
    }
}
