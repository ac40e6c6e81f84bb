/*
 * Generates Write, Read and, for some structs, Equals for each type marked with the wire
 * attribute. A record class goes through WriteClass and is rebuilt by its primary constructor;
 * other types go through WriteValue and are rebuilt by an object initialiser. Both take their
 * fields from RecordFields.Of and their expressions from WireCode. The wire carries no field names
 * here, so Write and Read must visit the same fields in the same order.
 */
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Network;

/// <summary>Generates the serialisation of records, and their equality.</summary>
[Generator]
public sealed class RecordGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var records = context.SyntaxProvider.ForAttributeWithMetadataName(
            NetworkFacts.Wire,
            static (node, _) => node is TypeDeclarationSyntax,
            static (match, _) => Write((INamedTypeSymbol)match.TargetSymbol));
        context.RegisterSourceOutput(records, static (output, source) => output.AddSource(source.FileName, source.Text));
    }

    /// <summary>
    /// Record structs and plain classes take the second way too, since only record classes are sent
    /// by their constructor parameters.
    /// </summary>
    private static GeneratedSource Write(INamedTypeSymbol type) => type is { IsRecord: true, TypeKind: TypeKind.Class } ? WriteClass(type) : WriteValue(type);

    /// <summary>
    /// Generates the serialisation of a record class as an explicit interface implementation. Records of several kinds need the plain
    /// method names for the form that includes the kind.
    /// </summary>
    private static GeneratedSource WriteClass(INamedTypeSymbol type)
    {
        var self = type.Code();
        var form = $"global::Engine.Network.IWireRecord<{self}>";
        var fields = RecordFields.Of(type).ToArray();
        var code = new StringBuilder($"void {form}.Write(global::Engine.Network.NetworkWriter writer)\n{{\n");
        foreach (var field in fields)
            code.Append(WireCode.Write(field.Type, "this." + field.Name, "writer", field.Options)).Append(";\n");

        code.Append($"}}\nstatic {self} {form}.Read(global::Engine.Network.NetworkReader reader) => new {self}(");
        // Named arguments are evaluated in the order in which they are written, so the reads
        // follow the writes. A parameter whose form is None is left out, and the generated call
        // compiles only if that parameter has a default value.
        code.Append(string.Join(", ", fields.Select(static field => $"{field.Name}: {WireCode.Read(field.Type, "reader", field.Options)}"))).Append(");\n");
        return new GeneratedSource(type.FileName("Wire"), PartialWriter.Wrap(type, code.ToString(), form));
    }

    private static GeneratedSource WriteValue(INamedTypeSymbol type)
    {
        var self = type.Code();
        var fields = RecordFields.Of(type).ToArray();
        var bases = $"global::Engine.Network.IWireRecord<{self}>";
        var code = new StringBuilder("public void Write(global::Engine.Network.NetworkWriter writer)\n{\n");
        foreach (var field in fields)
            code.Append(WireCode.Write(field.Type, "this." + field.Name, "writer", field.Options)).Append(";\n");

        code.Append($"}}\npublic static {self} Read(global::Engine.Network.NetworkReader reader) => new {self}()\n{{\n");
        // An object initialiser assigns from top to bottom, which keeps the reads in the order of
        // Write. Members that are not sent keep what the construction without arguments gives
        // them.
        foreach (var field in fields)
            code.Append(field.Name).Append(" = ").Append(WireCode.Read(field.Type, "reader", field.Options)).Append(",\n");

        code.Append("};\n");
        if (NeedsEquality(type))
        {
            bases += $", global::System.IEquatable<{self}>";
            code.Append($"public bool Equals({self} other) => ");
            // Compares the fields of All, not only the sent ones, so two values that differ just
            // in an unsent field are unequal. Fields X and Y give two comparisons joined by &&; a
            // type without fields gets the constant true, because an empty expression would not
            // compile.
            code.Append(string.Join(" && ", RecordFields.All(type).Select(static field =>
                $"global::System.Collections.Generic.EqualityComparer<{field.Type.Code()}>.Default.Equals(this.{field.Name}, other.{field.Name})").DefaultIfEmpty("true")));
            code.Append(";\n");
        }

        return new GeneratedSource(type.FileName("Wire"), PartialWriter.Wrap(type, code.ToString(), bases));
    }

    /// <summary>Whether equality must be generated, because the default comparison of the value type would allocate.</summary>
    private static bool NeedsEquality(INamedTypeSymbol type) =>
        type is { IsValueType: true, IsRecord: false } && !type.AllInterfaces.Any(static candidate => candidate.Name == "IEquatable");
}
