/*
 * Turns attributes derived from ClassAttribute into a generated ClassSource, which hands out the
 * attributes of one kind together with their classes. Initialize finds class and record
 * declarations with attributes, and EntriesOf makes one ClassEntry per matching attribute, with
 * ProblemOf recording why a class cannot be listed. Write then sees the entries of the whole
 * compilation at once, reports problems and repeated keys, and passes the usable entries to
 * CodeOf, which writes the source. Nothing from the semantic model goes beyond the entries.
 */
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Engine.Generators.Classes;

/// <summary>Generates the lists of classes by their attributes.</summary>
[Generator]
public sealed class ClassListGenerator : IIncrementalGenerator
{
    private const string Base = "Engine.ClassAttribute";

    private static readonly DiagnosticDescriptor Unfit = new(
        "ENG030", "Listed classes can be made", "{0} cannot carry {1}: {2}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor Repeated = new(
        "ENG031", "Listed classes have keys of their own", "{0} and {1} ({2}) carry {3} with the same key {4}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // The first step looks only at syntax, which is cheap enough for each node; the semantic
        // model is used for the nodes that remain. SelectMany comes before Collect so that entries
        // are compared one by one as records, whereas an ImmutableArray equals only the same
        // array.
        var entries = context.SyntaxProvider
            .CreateSyntaxProvider(
                static (node, _) => node is ClassDeclarationSyntax or RecordDeclarationSyntax && ((TypeDeclarationSyntax)node).AttributeLists.Count > 0,
                static (match, _) => EntriesOf(match))
            .SelectMany(static (found, _) => found)
            .Collect();
        context.RegisterSourceOutput(entries, static (output, found) => Write(output, found));
    }

    private static ImmutableArray<ClassEntry> EntriesOf(GeneratorSyntaxContext match)
    {
        if (match.SemanticModel.GetDeclaredSymbol(match.Node) is not INamedTypeSymbol type)
            return ImmutableArray<ClassEntry>.Empty;

        var entries = ImmutableArray.CreateBuilder<ClassEntry>();
        // GetAttributes covers all parts of a partial class, and each part with attributes arrives
        // here as its own match. An attribute's syntax stands in an attribute list within the
        // declaration, hence the two steps up; without that test an attribute would be listed once
        // per such part.
        foreach (var attribute in type.GetAttributes())
        {
            // Attributes on another part of a partial class belong to that part's syntax node.
            if (attribute.AttributeClass is { } kind && kind.DerivesFrom(Base) && attribute.ApplicationSyntaxReference!.GetSyntax() is var node && node.Parent?.Parent == match.Node)
                entries.Add(EntryOf(type, attribute, kind, node));
        }

        return entries.ToImmutable();
    }

    private static ClassEntry EntryOf(INamedTypeSymbol type, AttributeData attribute, INamedTypeSymbol kind, SyntaxNode node)
    {
        // For an attribute that derives from ClassAttribute<Screen> this is Screen, the type that
        // its classes must have. It is null if no base has a type argument; the generated code
        // then creates no objects of the class.
        var wanted = kind.BasesAndSelf()
            .FirstOrDefault(static level => level is { Name: "ClassAttribute", TypeArguments.Length: 1 } && level.ContainingNamespace.ToDisplayString() == "Engine")?.TypeArguments[0];
        // The key is the code of the first constructor argument. Without arguments there is none,
        // and the entry stays out of the search for repeated keys.
        var isKeyed = attribute.ConstructorArguments.Length > 0 && kind.AllInterfaces.Any(static level => level.Name == "IKeyed");
        return new ClassEntry(
            type.Code(),
            kind.Code(),
            ValueCode.Of(attribute),
            kind.BasesAndSelf().SelectMany(static level => level.GetMembers("For")).Any(static member => member is IMethodSymbol { Arity: 1, Parameters.Length: 0 }),
            wanted != null,
            isKeyed ? ValueCode.Of(attribute.ConstructorArguments[0]) : null,
            ProblemOf(type, kind, wanted),
            Place.Of(node));
    }

    /// <summary>
    /// Gives the first reason that applies, or null if the class can be listed. The first two tests
    /// hold for all classes, because the generated code names them in typeof.
    /// </summary>
    private static string? ProblemOf(INamedTypeSymbol type, INamedTypeSymbol kind, ITypeSymbol? wanted)
    {
        if (type.IsAbstract || type.IsGenericType)
            return "it is abstract or generic";

        if (!type.IsReachable() || !kind.IsReachable())
            return "the class or the attribute is private";

        // The remaining tests matter only if the generated code contains "new" for the class.
        if (wanted == null)
            return null;

        if (!type.BasesAndSelf().Concat(type.AllInterfaces).Any(level => SymbolEqualityComparer.Default.Equals(level, wanted)))
            return $"it is no {wanted.Name}";

        // InstanceConstructors includes the implicit one, so a class that declares no constructor
        // passes. An internal constructor is enough, since ClassSource is generated into the same
        // assembly.
        return type.InstanceConstructors.Any(static made => made.Parameters.Length == 0 && made.DeclaredAccessibility is not (Accessibility.Private or Accessibility.Protected))
            ? null
            : "it has no constructor without arguments";
    }

    private static void Write(SourceProductionContext output, ImmutableArray<ClassEntry> entries)
    {
        foreach (var entry in entries.Where(static entry => entry.Problem != null))
            output.ReportDiagnostic(Diagnostic.Create(Unfit, entry.Place.ToLocation(), entry.Class, entry.Attribute, entry.Problem));

        // Keys need to differ only within one attribute. The first entry of a group counts as the
        // owner, so three equal keys give two reports, each naming the first.
        foreach (var same in entries.Where(static entry => entry.Key != null).GroupBy(static entry => (entry.Attribute, entry.Key)))
        {
            var first = same.First();
            foreach (var other in same.Skip(1))
                output.ReportDiagnostic(Diagnostic.Create(Repeated, other.Place.ToLocation(), other.Class, first.Class, first.Place, other.Attribute, other.Key));
        }

        // Entries with a problem are left out, as their code would not compile. If nothing
        // remains, no source is added, so a project without listed classes gets no ClassSource.
        var lists = entries.Where(static entry => entry.Problem == null).GroupBy(static entry => entry.Attribute).ToArray();
        if (lists.Length > 0)
            output.AddSource("ClassSource.g.cs", CodeOf(lists));
    }

    private static string CodeOf(IReadOnlyList<IGrouping<string, ClassEntry>> lists)
    {
        var code = new StringBuilder(PartialWriter.Header);
        // Register is a module initializer: the runtime calls it before other code of the assembly
        // runs, so the lists need no explicit registration.
        code.Append("""
            namespace Engine.Generated;
            internal sealed class ClassSource : global::Engine.IClassSource
            {
            [global::System.Runtime.CompilerServices.ModuleInitializer]
            internal static void Register() => global::Engine.Classes.Add(new ClassSource());
            public void Find(global::System.Type attribute, global::System.Collections.Generic.List<global::Engine.ClassAttribute> into)
            {

            """);
        // The number i ties this call to the method Find{i} written below, so both loops have to
        // go through the lists in the same order. IsAssignableFrom lets a request for a base
        // attribute collect the lists of the attributes derived from it.
        for (var i = 0; i < lists.Count; i++)
            code.Append($"if (attribute.IsAssignableFrom(typeof({lists[i].Key}))) Find{i}(into);\n");

        code.Append("}\n");

        // Each list has its own method, so that a request for one list does not make the runtime load the classes of all.
        for (var i = 0; i < lists.Count; i++)
        {
            code.Append($"private static void Find{i}(global::System.Collections.Generic.List<global::Engine.ClassAttribute> into)\n{{\n");
            // Each entry gets its own braces, so that the variable made can be declared again for
            // the next. On comes first and gives the attribute its class, with a factory if
            // IsMade; then For follows if the attribute has it, and only then is the attribute
            // added.
            foreach (var entry in lists[i])
            {
                code.Append($"{{\nvar made = {entry.Value};\nmade.On(typeof({entry.Class}){(entry.IsMade ? $", static () => new {entry.Class}()" : "")});\n");
                code.Append(entry.IsTold ? $"made.For<{entry.Class}>();\n" : "").Append("into.Add(made);\n}\n");
            }

            code.Append("}\n");
        }

        return code.Append("}\n").ToString();
    }
}
