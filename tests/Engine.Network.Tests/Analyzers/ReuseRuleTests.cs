/*
 * Runs ReuseGenerator over one reusable component, Shot, whose members come from the row. A row
 * without a name must produce no diagnostic; a row with one must produce a single ENG040 that
 * names the member. In both cases the component and the generated code together must compile.
 */
using Engine.Generators.Reuse;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Engine.Network.Tests.Analyzers;

public class ReuseRuleTests
{
    /// <summary>A field cannot be reset if components could share its first value, or if a setter announces that value to others.</summary>
    [Theory]
    [InlineData("private int _count = 3; private string? _name = \"\"; public int Size { get; set; } = 2; private object? _held;")]
    [InlineData("private System.Collections.Generic.List<int> _own = new(); private readonly int[] _room = new int[4];")]
    [InlineData("private object _lock = new();", "_lock")]
    [InlineData("public System.Version? Version { get; set; } = new(1, 0);", "Version")]
    [InlineData("private readonly object _lock = new();", "_lock")]
    [InlineData("public int Size { get; set => field = Tell(value); } private int Tell(int size) => size;", "Size")]
    public void A_component_that_cannot_become_new_is_an_error(string members, string? unfit = null)
    {
        var options = new CSharpParseOptions(LanguageVersion.Latest);
        // Nullable is switched on in the source because the compilation options below leave it
        // off.
        var tree = CSharpSyntaxTree.ParseText($"#nullable enable\n[Engine.Reusable] sealed partial class Shot : Engine.Component {{ {members} }}", options);
        var compilation = CSharpCompilation.Create("Sample", [tree], AnalyzerTests.References, new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        CSharpGeneratorDriver.Create([new ReuseGenerator().AsSourceGenerator()], parseOptions: options).RunGeneratorsAndUpdateCompilation(compilation, out var whole, out var found);
        // The list is compared as a whole, so a second report for the same member would fail too.
        Assert.Equal(unfit == null ? [] : ["ENG040"], found.Select(static one => one.Id));
        Assert.All(found, one => Assert.Contains(unfit!, one.GetMessage()));
        // Checks the compilation with the generated code added, so a reset that assigned something
        // impossible would show up here.
        Assert.Empty(whole.GetDiagnostics().Where(static one => one.Severity == DiagnosticSeverity.Error));
    }
}
