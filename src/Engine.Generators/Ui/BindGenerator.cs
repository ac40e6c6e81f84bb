using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Ui;

/// <summary>Writes the bodies of marked partial properties, which tell their readers when they change.</summary>
[Generator]
public sealed class BindGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var properties = context.SyntaxProvider
            .ForAttributeWithMetadataName(
                UiFacts.Bind,
                static (node, _) => node is PropertyDeclarationSyntax property && property.Modifiers.Any(SyntaxKind.PartialKeyword),
                static (match, _) => Write((IPropertySymbol)match.TargetSymbol));
        context.RegisterSourceOutput(properties, static (output, file) => output.AddSource(file.Name, file.Source));
    }

    private static (string Name, string Source) Write(IPropertySymbol property)
    {
        var type = property.Type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat.AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier));
        var signal = $"_{char.ToLowerInvariant(property.Name[0])}{property.Name.Substring(1)}Signal";
        var members = new StringBuilder("#nullable enable annotations\n");
        members.Append($"private global::Engine.Signal? {signal};\n");
        members.Append($"{Access(property)}partial {type} {property.Name}\n{{\n");
        members.Append($"get\n{{\nglobal::Engine.Signal.Read(ref this.{signal});\nreturn field;\n}}\n");
        if (property.SetMethod is { } setter)
        {
            members.Append(setter.DeclaredAccessibility == property.DeclaredAccessibility ? "" : SyntaxFacts.GetText(setter.DeclaredAccessibility) + " ");
            members.Append($"set\n{{\nif (global::System.Collections.Generic.EqualityComparer<{type}>.Default.Equals(field, value))\nreturn;\n\nfield = value;\nthis.{signal}?.Raise();\n}}\n");
        }

        members.Append("}\n");
        return (property.ContainingType.FileName(property.Name), PartialWriter.Wrap(property.ContainingType, members.ToString()));
    }

    private static string Access(IPropertySymbol property) =>
        SyntaxFacts.GetText(property.DeclaredAccessibility) + (property.IsVirtual ? " virtual " : property.IsOverride ? " override " : " ");
}
