/*
 * Completes each class marked with the snapshot attribute by a constructor that copies settings
 * from a source object and a method that writes them to a target. Write pairs each instance field
 * with a property of the source type by name and builds both bodies in one pass. Its result holds
 * only names and text, which Initialize turns into errors and a source file. Fields whose type
 * differs from the property's are only read here; writing them back is left to the partial method
 * PopulateLists.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Snapshots;

/// <summary>Generates the code by which snapshots read settings and write them back.</summary>
[Generator]
public sealed class SnapshotGenerator : IIncrementalGenerator
{
    private const string Attribute = "Engine.SnapshotAttribute";
    private const string Switch = "_enabled";

    private static readonly DiagnosticDescriptor Unknown = new(
        "ENG004", "Snapshots hold settings", "{0} has no property for the field {1}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var snapshots = context.SyntaxProvider.ForAttributeWithMetadataName(
            Attribute, static (_, _) => true, static (match, _) => Write((INamedTypeSymbol)match.TargetSymbol, match.Attributes[0]));
        context.RegisterSourceOutput(snapshots, static (output, snapshot) =>
        {
            // A field without a property does not stop the output: the error is reported, and the
            // file is still added without that field.
            foreach (var (type, field) in snapshot.Unknown)
                output.ReportDiagnostic(Diagnostic.Create(Unknown, null, type, field));

            output.AddSource(snapshot.File, snapshot.Source);
        });
    }

    private static (string File, string Source, (string Type, string Field)[] Unknown) Write(INamedTypeSymbol type, AttributeData attribute)
    {
        var source = (INamedTypeSymbol)attribute.ConstructorArguments[0].Value!;
        // Backing fields of auto-properties are implicitly declared and so left out; FindProperty
        // could not derive a name from them.
        var fields = type.GetMembers().OfType<IFieldSymbol>().Where(static field => !field.IsStatic && !field.IsImplicitlyDeclared).ToArray();
        var (read, write) = (new StringBuilder(), new StringBuilder());
        var unknown = new List<(string, string)>();
        foreach (var field in fields)
        {
            var property = FindProperty(source, field.Name);
            if (property == null)
            {
                unknown.Add((source.Name, field.Name));
                continue;
            }

            var isSame = Plain(field.Type) == Plain(property.Type);
            // A field of another type is taken for a collection and filled by spreading the
            // property's elements, as for a list copied into an array.
            read.Append(isSame ? $"{field.Name} = source.{property.Name};\n" : $"{field.Name} = [.. source.{property.Name}];\n");
            // The switch is left out here because the populate method sets it before all else. A
            // property without a public setter can be read but not written back.
            if (isSame && field.Name != Switch && property.SetMethod is { DeclaredAccessibility: Accessibility.Public })
                write.Append($"target.{property.Name} = {field.Name};\n");
        }

        var populate = attribute.Text("Populate") ?? "PopulateModule";
        var hasSwitch = fields.Any(static field => field.Name == Switch);
        // With _enabled false, the generated method sets target.Enabled and returns, so the
        // target's other settings and lists stay as they are. If PopulateLists has no body, the
        // compiler drops the call.
        var members = $"public {type.Name}({source.Code()} source)\n{{\n{read}}}\n"
            + $"public void {populate}({source.Code()} target)\n{{\n"
            + (hasSwitch ? $"target.Enabled = {Switch};\nif (!{Switch})\nreturn;\n" : "")
            + $"{write}PopulateLists(target);\n}}\n"
            + $"partial void PopulateLists({source.Code()} target);\n";
        return (type.FileName("Snapshot"), PartialWriter.Wrap(type, members), unknown.ToArray());
    }

    private static IPropertySymbol? FindProperty(INamedTypeSymbol source, string field)
    {
        // Skips the first character, whatever it is: "_enabled" gives 'E' + "nabled" = "Enabled".
        // A name of one character would throw.
        var name = char.ToUpperInvariant(field[1]) + field.Substring(2);
        // GetMembers returns only what a type itself declares, hence the walk through the bases.
        // It starts at the source type, so the most derived property wins.
        return source.BasesAndSelf().SelectMany(level => level.GetMembers(name)).OfType<IPropertySymbol>().FirstOrDefault();
    }

    private static string Plain(ITypeSymbol type) =>
        type.WithNullableAnnotation(NullableAnnotation.None).ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
}
