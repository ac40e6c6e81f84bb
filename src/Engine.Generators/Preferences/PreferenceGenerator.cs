/*
 * Turns members marked with one of two preference attributes into generated code for the type that
 * contains them. Initialize sets up one pipeline for each owner, and the first Write gathers the
 * marked members of a type when it is called for the first of them. The second Write then appends
 * one member: a method returns its key as a string, and a property gets accessors that pass the
 * same kind of key to a Get or Set method. These calls are unqualified, so the type itself must be
 * able to reach them.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Engine.Generators.Preferences;

/// <summary>Generates properties that read and write stored preferences, and methods that return the keys of others.</summary>
[Generator]
public sealed class PreferenceGenerator : IIncrementalGenerator
{
    /// <summary>
    /// The type of a preference property must be one of these keys, because Write looks it up
    /// without another branch. Fallback is C# source text, not a value.
    /// </summary>
    private static readonly Dictionary<SpecialType, (string Read, string Write, string Fallback)> Accessors = new()
    {
        [SpecialType.System_Int32] = ("GetInt", "SetInt", "0"),
        [SpecialType.System_Int64] = ("GetLong", "SetLong", "0"),
        [SpecialType.System_Boolean] = ("GetFlag", "SetFlag", "false"),
        [SpecialType.System_String] = ("GetString", "SetString", "\"\""),
    };

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        foreach (var owner in new[] { "OfDevice", "OfPlayer" })
        {
            var attribute = $"Game.Platform.Preferences.{owner}Attribute";
            // Write returns empty code for the other members of a type. They must be dropped here,
            // because AddSource throws when a file name is added twice.
            var found = context.SyntaxProvider
                .ForAttributeWithMetadataName(attribute, static (_, _) => true, (match, _) => Write(match.TargetSymbol, owner, attribute))
                .Where(static file => file.Code.Length > 0);
            context.RegisterSourceOutput(found, static (output, file) => output.AddSource(file.Name, file.Code));
        }
    }

    /// <summary>Generates a type once, for its first preference.</summary>
    private static (string Name, string Code) Write(ISymbol first, string owner, string attribute)
    {
        var type = first.ContainingType;
        var facts = type.GetMembers().Where(member => member.FindAttribute(attribute) != null).ToArray();
        // The array holds at least the first member, which has the attribute itself. With A, B and
        // C marked, the call for A writes all three, and those for B and C return nothing.
        if (!SymbolEqualityComparer.Default.Equals(facts[0], first))
            return ("", "");

        var code = new StringBuilder();
        foreach (var fact in facts)
            Write(code, fact, owner, fact.FindAttribute(attribute)!);

        return (type.FileName(owner), PartialWriter.Wrap(type, code.ToString()));
    }

    private static void Write(StringBuilder code, ISymbol fact, string owner, AttributeData attribute)
    {
        var arguments = attribute.ConstructorArguments;
        var name = (string)arguments[0].Value!;
        // A name with a brace becomes an interpolated string that is filled in at run time:
        // "Level{id}" reads the parameter id, and Invariant keeps its format independent of the
        // culture. A plain "Level" becomes an ordinary literal.
        var key = name.Contains('{') ? $"{owner}(global::System.FormattableString.Invariant($\"{name}\"))" : $"{owner}(\"{name}\")";
        if (fact is IMethodSymbol method)
        {
            var parameters = method.Parameters.Select(static parameter => $"{parameter.Type.AnnotatedCode()} {parameter.Name}");
            code.Append($"{Declarations.ModifiersOf(method)} string {method.Name}({string.Join(", ", parameters)}) => {key};\n");
            return;
        }

        var property = (IPropertySymbol)fact;
        var (read, write, none) = Accessors[property.Type.SpecialType];
        // A null default in the attribute gives the fallback of the type, so an int reads 0; a
        // default of 5 is written as 5.
        var fallback = arguments[1].IsNull ? none : arguments[1].ToCSharpString();
        code.Append($"{Declarations.ModifiersOf(property)} {property.Type.AnnotatedCode()} {property.Name}\n{{\n")
            .Append(property.GetMethod == null ? "" : $"get => {read}({key}, {fallback});\n")
            .Append(property.SetMethod == null ? "" : $"set => {(IsSavedLater(attribute) ? "Store.SetInt" : write)}({key}, value);\n")
            .Append("}\n");
    }

    private static bool IsSavedLater(AttributeData attribute) => attribute.NamedArguments.Any(static pair => pair is { Key: "IsSavedLater", Value.Value: true });
}
