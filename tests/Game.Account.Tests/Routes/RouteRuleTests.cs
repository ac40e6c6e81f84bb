/*
 * Compiles small pieces of C# in memory and checks what RouteGenerator and HandlerGenerator report
 * about them. A case is appended to Declarations, parsed, and compiled against the assemblies of
 * the running test host. The generators' own reports must then be the expected rule alone, or
 * nothing, and the compilation with the generated sources added must be free of errors.
 */
using System.Globalization;
using Engine.Generators.Routes;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Game.Account.Tests.Routes;

public sealed class RouteRuleTests
{
    /// <summary>
    /// Appended code lands in namespace Sample and can use Visit and IGate, which already takes the
    /// route a.b.open. The blank last line makes a case start on a line of its own.
    /// </summary>
    private const string Declarations = """
        using System.Threading.Tasks; using Game.Account.Routes; using Protos;
        namespace Sample;
        [Routes("a.b")] public interface IGate { Task<DefaultAnswer> Open(DefaultArgs args); }
        public class Visit;

        """;

    /// <summary>
    /// The host gives the paths of its assemblies as one string. System.IO.Path is written in full
    /// because Path alone means the request sender of this namespace.
    /// </summary>
    private static readonly MetadataReference[] References =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(System.IO.Path.PathSeparator).Select(static path => MetadataReference.CreateFromFile(path)),
    ];

    /// <summary>
    /// A push may share its name with a method, as a.c.open shows, but not with another push.
    /// </summary>
    [Theory]
    [InlineData("""[Routes("a.c")] public interface IDoor { Task<DefaultAnswer> Open(DefaultArgs args); }""")]
    [InlineData("""[Routes("a.b")] public interface IDoor { Task<DefaultAnswer> Open(DefaultArgs args); }""", "ENG051", "IDoor.Open", "IGate.Open", "a.b.open")]
    [InlineData("""[Routes("a.c")] public interface IDoor { Task<DefaultAnswer> Open(); [Route("open")] Task<DefaultAnswer> Unlock(); }""", "ENG051")]
    [InlineData("""[Routes("a.c")] public interface IDoor { Task<DefaultAnswer> Open(string name); }""", "ENG050", "one message")]
    [InlineData("""[Routes("a.c")] public interface IDoor { Task Open(DefaultArgs args); }""", "ENG050", "task of a message")]
    [InlineData("""[Routes("a.c")] public interface IDoor { [RefusesByCode] Task<DefaultArgs> Open(); }""", "ENG050", "no code")]
    [InlineData("""[Routes("a.c")] public interface IDoor { static readonly Push<DefaultAnswer> Opened = new("a.c.open"); Task<DefaultAnswer> Open(); }""")]
    [InlineData("""[Routes("a.c")] public interface IDoor { static readonly Push<DefaultAnswer> Opened = new("a.c.x"), Closed = new("a.c.x"); }""", "ENG051", "IDoor.Closed")]
    [InlineData("class Gate(Visit visit) : IGate { public Task<DefaultAnswer> Open(DefaultArgs args) => null!; } [Handlers] partial class Visits : Dispatcher<Visit>;")]
    [InlineData("class Gate : IGate { public Task<DefaultAnswer> Open(DefaultArgs args) => null!; } [Handlers] partial class Visits : Dispatcher<Visit>;")]
    [InlineData("class Gate(Visit visit, int more) : IGate { public Task<DefaultAnswer> Open(DefaultArgs args) => null!; } [Handlers] partial class Visits : Dispatcher<Visit>;", "ENG052", "Gate")]
    [InlineData(
        """
        class Gate(Visit visit) : IGate { public Task<DefaultAnswer> Open(DefaultArgs args) => null!; }
        class Door(Visit visit) : IGate { public Task<DefaultAnswer> Open(DefaultArgs args) => null!; } [Handlers] partial class Visits : Dispatcher<Visit>;
        """,
        "ENG053", "Gate", "Door")]
    public void Wrong_use_is_an_error_of_the_build(string code, string? rule = null, params string[] said)
    {
        var tree = CSharpSyntaxTree.ParseText(Declarations + code, new CSharpParseOptions(LanguageVersion.Latest), "Gates.cs");
        var compilation = CSharpCompilation.Create("Sample", [tree], References, new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        // The driver gets the parse options of the tree because a compilation refuses trees of
        // differing language versions.
        CSharpGeneratorDriver.Create([new RouteGenerator().AsSourceGenerator(), new HandlerGenerator().AsSourceGenerator()], parseOptions: (CSharpParseOptions)tree.Options)
            .RunGeneratorsAndUpdateCompilation(compilation, out var whole, out var found);

        // Comparing whole lists also catches a second report, and makes sure that found[0] exists
        // when a rule is expected.
        Assert.Equal(rule == null ? [] : [rule], found.Select(static one => one.Id));
        Assert.All(said, part => Assert.Contains(part, found[0].GetMessage(CultureInfo.InvariantCulture)));
        // The generators' reports are not among these diagnostics, so a rejected case must still
        // compile.
        Assert.Empty(whole.GetDiagnostics().Where(static one => one.Severity == DiagnosticSeverity.Error));
    }
}
