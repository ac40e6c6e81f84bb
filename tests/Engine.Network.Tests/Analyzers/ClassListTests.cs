/*
 * Runs ClassListGenerator over hat classes marked with list attributes and checks which rule it
 * reports, what the message says and whether the result still compiles. The shared declarations
 * come first and the row's code is appended to them, forming a single source named Hats.cs.
 */
using Engine.Generators.Classes;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Engine.Network.Tests.Analyzers;

public class ClassListTests
{
    /// <summary>
    /// The text ends with an empty sixth line, where the row's code begins; that is why a message
    /// names Hats.cs(6). Adding a line here changes that number.
    /// </summary>
    private const string Declarations = """
        using Engine;
        abstract class Hat;
        class HatAttribute(int size) : ClassAttribute<Hat, int>(size);
        class WornAttribute(int size) : ClassAttribute<Hat>;
        class SizedAttribute(int size) : ClassAttribute, IKeyed<int> { public int Key => size; public void For<T>() where T : Hat { } }

        """;

    /// <summary>
    /// Keys must differ only within one attribute's list, so Sized(1) and Hat(1) get along. Worn
    /// has no key, so its number may repeat.
    /// </summary>
    [Theory]
    [InlineData("[Hat(1)] class Cap : Hat; [Hat(2)] class Beret : Hat;")]
    [InlineData("[Hat(1)] class Cap : Hat; [Hat(1)] class Beret : Hat;", "ENG031", "Cap", "Beret", "Hats.cs(6)")]
    [InlineData("[Hat(1)] class Cap : Hat; [Worn(1)] class Beret : Hat; [Worn(1)] class Bowler : Hat;")]
    [InlineData("[Sized(1)] class Cap(int size) : Hat; [Hat(1)] class Beret : Hat;")]
    [InlineData("[Sized(1)] class Cap(int size) : Hat; [Sized(1)] class Beret : Hat;", "ENG031")]
    [InlineData("[Hat(1)] class Cap;", "ENG030", "no Hat")]
    [InlineData("[Hat(1)] abstract class Cap : Hat;", "ENG030", "abstract")]
    [InlineData("[Hat(1)] class Cap(int size) : Hat;", "ENG030", "constructor")]
    [InlineData("class Box { [Hat(1)] class Cap : Hat; }", "ENG030", "private")]
    public void A_class_that_cannot_be_on_its_list_is_an_error(string code, string? rule = null, params string[] said)
    {
        var tree = CSharpSyntaxTree.ParseText(Declarations + code, new CSharpParseOptions(LanguageVersion.Latest), "Hats.cs");
        var compilation = CSharpCompilation.Create("Sample", [tree], AnalyzerTests.References, new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        CSharpGeneratorDriver.Create([new ClassListGenerator().AsSourceGenerator()], parseOptions: (CSharpParseOptions)tree.Options)
            .RunGeneratorsAndUpdateCompilation(compilation, out var whole, out var found);

        Assert.Equal(rule == null ? [] : [rule], found.Select(static one => one.Id));
        Assert.All(said, part => Assert.Contains(part, found[0].GetMessage()));
        // Generated code must compile even after a class was refused, so that the rule is the only
        // error reported.
        Assert.Empty(whole.GetDiagnostics().Where(static one => one.Severity == DiagnosticSeverity.Error));
    }
}
