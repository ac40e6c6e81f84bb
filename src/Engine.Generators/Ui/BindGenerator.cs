/*
 * Writes the other half of partial properties that carry the bind attribute. Initialize picks them
 * by syntax, Write decides whether this generator is responsible for them, and FieldProperty
 * supplies the body. Each property gets a file of its own.
 */
using System.Linq;
using System.Text;
using Engine.Generators.Fields;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Ui;

/// <summary>Generates the bodies of bound properties that templates cannot set; the others belong to the field generator.</summary>
[Generator]
public sealed class BindGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // An empty source is Write's sign that there is nothing to generate. Such results must be
        // dropped here, because AddSource does not accept an empty file name.
        var properties = context.SyntaxProvider
            .ForAttributeWithMetadataName(
                UiFacts.Bind,
                static (node, _) => node is PropertyDeclarationSyntax property && property.Modifiers.Any(SyntaxKind.PartialKeyword),
                static (match, _) => Write((IPropertySymbol)match.TargetSymbol))
            .Where(static file => file.Source.Length > 0);
        context.RegisterSourceOutput(properties, static (output, file) => output.AddSource(file.Name, file.Source));
    }

    private static (string Name, string Source) Write(IPropertySymbol property)
    {
        // A property among the marked fields is skipped, since a second implementation of the same
        // partial property would not compile.
        if (property.SetMethod == null || property.ContainingType.MarkedFields().Contains(property, SymbolEqualityComparer.Default))
            return ("", "");

        var members = new StringBuilder();
        FieldProperty.WriteImplementation(members, property);
        return (property.ContainingType.FileName(property.Name), PartialWriter.Wrap(property.ContainingType, members.ToString()));
    }
}
