/*
 * Feeds small C# snippets to the engine's analyzers and compares the rule ids they report with the
 * expected ones. A theory row supplies a fragment, the test method wraps it in the declarations it
 * needs, and Check parses, compiles and analyzes the whole. The full set of analyzers runs on each
 * snippet, so a row that expects nothing also shows that the other rules stay silent, and a row
 * that expects one id shows that no second rule joins in. Compiler errors are not part of the
 * result; only what analyzers report is.
 */
using System.Collections.Immutable;
using Engine.Generators.Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Network.Tests.Analyzers;

public class AnalyzerTests
{
    /// <summary>
    /// One shared set for all the tests here. An analyzer missing from it is never run, so rows
    /// that expect its id would fail, while rows that expect nothing would pass without proving
    /// anything.
    /// </summary>
    private static readonly ImmutableArray<DiagnosticAnalyzer> Analyzers = [new PresenceAnalyzer(), new MutableStaticAnalyzer(), new SyncAnalyzer(), new WireNameAnalyzer(), new ClockAnalyzer(), new FitsAnalyzer(), new ChanceAnalyzer(), new SampleAnalyzer(), new ReuseAnalyzer(), new DefaultMemberAnalyzer()];

    /// <summary>
    /// The runtime host lists the assemblies it can load in this property, as paths joined by the
    /// platform's path separator. Referencing them lets snippets use the framework and the engine
    /// types this test project depends on. ClassListTests and ReuseRuleTests compile against the
    /// same array.
    /// </summary>
    internal static readonly MetadataReference[] References =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Select(static path => MetadataReference.CreateFromFile(path)),
    ];

    /// <summary>
    /// The rule follows the type and the form of the test. IBiter counts as an engine object
    /// because Dog, a Component, implements it; IOrder does not, since only a plain class does. A
    /// fresh GetComponent result may be matched with a pattern or used with ?., but not compared
    /// with null, whereas Own() gets no such leave. Comparing two objects, as in thing == generic,
    /// is no null test.
    /// </summary>
    [Theory]
    [InlineData("thing == null", true)]
    [InlineData("null != thing", true)]
    [InlineData("thing is null", true)]
    [InlineData("thing is not null", true)]
    [InlineData("thing is { }", true)]
    [InlineData("thing is { } found && found.Exists()", true)]
    [InlineData("thing?.Name == null", true)]
    [InlineData("(thing ?? thing).Exists()", true)]
    [InlineData("(thing ??= new SceneObject()).Exists()", true)]
    [InlineData("generic == null", true)]
    [InlineData("thing.Exists()", false)]
    [InlineData("thing == generic", false)]
    [InlineData("Own()?.Name == text", true)]
    [InlineData("Own() is { }", true)]
    [InlineData("thing!.GetComponent<NetworkIdentity>() == null", true)]
    [InlineData("thing!.GetComponent<NetworkIdentity>() is { } found", false)]
    [InlineData("(thing!.GetComponent<NetworkIdentity>()?.Name ?? text) == text", false)]
    [InlineData("(generic as SceneObject)?.Name == text", false)]
    [InlineData("thing is { Name: \"x\" }", false)]
    [InlineData("text == null || text?.Length > 0", false)]
    [InlineData("biter is not null", true)]
    [InlineData("biter?.ToString() == text", true)]
    [InlineData("thing!.GetComponent<IBiter>() is { } found", false)]
    [InlineData("order is not null", false)]
    public async Task Engine_objects_are_tested_with_Exists(string test, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG010"] : [], await Check(
            $$"""
            interface IBiter; interface IOrder; class Dog : Component, IBiter; class Order : IOrder;
            class Sample { SceneObject? Own() => default; bool Test<T>(SceneObject? thing, T? generic, string? text, IBiter? biter, IOrder? order) where T : EngineObject => {{test}}; }
            """));

    /// <summary>
    /// The namespace decides first: Game and those below it are checked, Engine.Tools is not.
    /// Auto-properties and events count because they store their value in a hidden static field. A
    /// readonly collection that starts empty, or an array made by size alone, is rejected, while
    /// one filled in its initializer passes as a table. The empty array passes too, as it has no
    /// element to change.
    /// </summary>
    [Theory]
    [InlineData("Game.Match", "static int _count;", true)]
    [InlineData("Game", "public static string Title { get; set; } = \"\";", true)]
    [InlineData("Game.Ui", "static event System.Action? Changed;", true)]
    [InlineData("Game", "static readonly System.Collections.Generic.List<int> Cache = [];", true)]
    [InlineData("Game", "static readonly System.Collections.Generic.Dictionary<int, int> Cache = new();", true)]
    [InlineData("Game", "static readonly int[] Buffer = new int[8];", true)]
    [InlineData("Game", "static readonly System.Collections.Generic.List<int> Table = [1]; static readonly int[] None = []; static readonly object Lock = new();", false)]
    [InlineData("Game", "static readonly int[] Table = [1]; const int Most = 3; static int Half => 1; int _own;", false)]
    [InlineData("Engine.Tools", "static int _count;", false)]
    public async Task Game_code_has_no_mutable_static_fields(string space, string member, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG011"] : [], await Check($"namespace {space} {{ class Sample {{ {member} }} }}"));

    /// <summary>
    /// Reaching the real clock through the runtime's options is rejected just like System.DateTime,
    /// so going through Runtime.Current is not enough. Only the Time property's LocalNow passes,
    /// and the same DateTime call is accepted outside the Game namespace.
    /// </summary>
    [Theory]
    [InlineData("Game.Shop", "System.DateTime.UtcNow", true)]
    [InlineData("Game", "System.DateTimeOffset.Now", true)]
    [InlineData("Game", "Runtime.Current.Options.RealClock.UtcNow", true)]
    [InlineData("Game", "Runtime.Current.Time.LocalNow.Date", false)]
    [InlineData("Engine.Files", "System.DateTime.UtcNow", false)]
    public async Task Game_code_asks_clocks_that_screens_can_follow(string space, string time, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG012"] : [], await Check($"namespace {space} {{ class Sample {{ object Now => {time}; }} }}"));

    /// <summary>
    /// The order of cast and remainder is what counts. Near 200000, neighbouring floats are 1/64
    /// apart, so casting a large time first makes the position move in visible jumps. Taking the
    /// remainder first leaves a value below 1, where a float is still fine-grained.
    /// </summary>
    [Theory]
    [InlineData("(float)Runtime.Current.Time.Now * 3", true)]
    [InlineData("(float)(Runtime.Current.Time.Now * 3 % 1)", false)]
    public async Task Movements_stay_smooth_while_the_game_is_open_for_days(string time, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG016"] : [], await Check($"class Sample {{ float Place => {time}; }}"));

    /// <summary>
    /// A seed alone does not help: new System.Random(3) is rejected, while new RandomSource(3)
    /// passes. Without its seed RandomSource is rejected as well.
    /// </summary>
    [Theory]
    [InlineData("Game", "System.Random.Shared", true)]
    [InlineData("Game.Match", "new System.Random(3)", true)]
    [InlineData("Game", "new RandomSource()", true)]
    [InlineData("Game", "new RandomSource(3)", false)]
    [InlineData("Engine.Files", "System.Random.Shared", false)]
    public async Task Game_code_leaves_nothing_to_chance_that_a_test_cannot_repeat(string space, string source, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG014"] : [], await Check($"namespace {space} {{ class Sample {{ object Chance => {source}; }} }}"));

    /// <summary>
    /// The Fits attribute ties the argument to the IAbout&lt;&gt; interface of T. Shop is about an
    /// Offer, so a derived Hat fits, and null or no argument does not. Menu has no IAbout, so it
    /// must get none. Age wants a long: 12L is boxed as a long, but 12 is boxed as an int and does
    /// not fit. Pass forwards an open T and an unknown object, and the accepted rows also prove
    /// that this is not reported.
    /// </summary>
    [Theory]
    [InlineData("Open<Shop>(new Hat())", false)]
    [InlineData("Open<Shop>(new Offer())", false)]
    [InlineData("Open<Menu>()", false)]
    [InlineData("Open<Age>(12L)", false)]
    [InlineData("Open<Shop>()", true)]
    [InlineData("Open<Shop>(null)", true)]
    [InlineData("Open<Shop>(\"hat\")", true)]
    [InlineData("Open<Menu>(new Offer())", true)]
    [InlineData("Open<Age>(12)", true)]
    public async Task Screens_are_opened_with_what_they_are_about(string call, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG013"] : [], await Check(
            $$"""
            interface IAbout<T>; class Offer; class Hat : Offer; class Menu; class Shop : IAbout<Offer>; class Age : IAbout<long>;
            class Sample { void Open<T>([Fits(typeof(IAbout<>))] object? model = null) { } void Pass<T>(object model) => Open<T>(model); void Test() => {{call}}; }
            """));

    /// <summary>
    /// Two shapes are accepted: a static method without parameters that returns a string, and a
    /// static void method that takes a PlayerAccount. Mixing them, as in a string method with an
    /// account, is rejected. The last row has two valid methods, and it is the second mark in one
    /// class that is wrong.
    /// </summary>
    [Theory]
    [InlineData("static string Sample() => \"\";", false)]
    [InlineData("static void Sample(PlayerAccount account) { }", false)]
    [InlineData("static void Sample() { }", true)]
    [InlineData("string Sample() => \"\";", true)]
    [InlineData("static void Sample(string notices) { }", true)]
    [InlineData("static string Sample(PlayerAccount account) => \"\";", true)]
    [InlineData("static void One(PlayerAccount account) { } [Engine.Ui.Sample] static void Other(PlayerAccount account) { }", true)]
    public async Task Samples_can_open_a_screen(string method, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG015"] : [], await Check($"namespace Game.Account {{ class PlayerAccount; class Shop {{ [Engine.Ui.Sample] {method} }} }}"));

    /// <summary>
    /// The rejected rows each lack one thing, such as partial on the property or on an outer class,
    /// the NetworkBehaviour base, or the On method that receives a call. LastsUntil must name
    /// another call on the same channel: Stop is an ordinary method, and RpcStop on channel 2 does
    /// not match RpcGo on the default one. No generator runs here, so the partial members stay
    /// without bodies, which does not matter because compiler errors are not collected.
    /// </summary>
    [Theory]
    [InlineData("class Sample : NetworkBehaviour { [Sync] public int Value { get; set; } }", "ENG020")]
    [InlineData("partial class Sample { [Sync] public partial int Value { get; set; } }", "ENG020")]
    [InlineData("class Outer { partial class Sample : NetworkBehaviour { [Sync] public partial int Value { get; set; } } }", "ENG020")]
    [InlineData("partial class Sample : NetworkBehaviour { [ClientCall] public partial void RpcGo(int speed); }", "ENG022")]
    [InlineData("partial class Sample : NetworkBehaviour { [ClientCall] public partial void RpcGo(int a); [ClientCall] public partial void RpcGo(); void OnRpcGo() { } void OnRpcGo(int a) { } }", "ENG023")]
    [InlineData("partial class Sample : NetworkBehaviour { [Sync] public partial SceneObject? Target { get; set; } }", "ENG024")]
    [InlineData("partial class Sample : NetworkBehaviour { [ClientCall(LastsUntil = nameof(Stop))] public partial void RpcGo(); void OnRpcGo() { } void Stop() { } }", "ENG026")]
    [InlineData("partial class Sample : NetworkBehaviour { [ClientCall(LastsUntil = nameof(RpcStop))] public partial void RpcGo(); void OnRpcGo() { } [ClientCall(Channel = 2)] public partial void RpcStop(); void OnRpcStop() { } }", "ENG026")]
    [InlineData("partial class Sample : NetworkBehaviour { [ClientCall(LastsUntil = nameof(RpcStop))] public partial void RpcGo(); void OnRpcGo() { } [ClientCall] public partial void RpcStop(); void OnRpcStop() { } }", null)]
    [InlineData("partial class Sample : NetworkBehaviour { [Sync] public partial int Value { get; set; } [ClientCall] public partial void RpcGo(); void OnRpcGo() { } }", null)]
    public async Task Networked_members_have_what_they_need(string code, string? rule) =>
        Assert.Equal(rule == null ? [] : [rule], await Check(code));

    /// <summary>
    /// Wire structs and network behaviours share one set of names, so a struct Bow clashes with a
    /// behaviour Bow, but a plain class Bow does not. Only the namespace is left out of the name:
    /// A.Hit and B.Hit differ when A and B are classes.
    /// </summary>
    [Theory]
    [InlineData("namespace A { [Wire] struct Hit; } namespace B { [Wire] struct Hit; }", true)]
    [InlineData("namespace A { class Bow : NetworkBehaviour; } namespace B { class Bow : NetworkBehaviour; }", true)]
    [InlineData("namespace A { class Bow : NetworkBehaviour; } namespace B { [Wire] struct Bow; }", true)]
    [InlineData("namespace A { class Bow : NetworkBehaviour; } namespace B { class Bow; }", false)]
    [InlineData("class A { [Wire] struct Hit; } class B { [Wire] struct Hit; }", false)]
    public async Task Names_on_the_wire_differ_without_their_namespaces(string code, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG025"] : [], await Check(code));

    /// <summary>An abstract base with the attribute only allows its derived classes to be reusable.</summary>
    [Theory]
    [InlineData("", "", true)]
    [InlineData("[Reusable]", "", false)]
    [InlineData("", "protected override bool IsReusable => false;", false)]
    [InlineData("", "", false, "abstract")]
    public async Task Whatever_derives_from_a_reusable_component_says_whether_it_is_one(string mark, string member, bool isRejected, string above = "") =>
        Assert.Equal(isRejected ? ["ENG041"] : [], await Check($"[Reusable] {above} class Drop : Component {{ }} {mark} class Coin : Drop {{ {member} }}"));

    /// <summary>
    /// Above takes the default Bounce when it implements IBomb, and a method that Time merely adds
    /// does not change that, so a call through IBomb would still run the default. Naming IBomb
    /// again on Time maps the interface anew, and overriding a virtual method of Above replaces
    /// what is already mapped. A Bounce with another parameter type is simply a different method.
    /// </summary>
    [Theory]
    [InlineData("class Above : IBomb; class Time : Above { public void Bounce(int number) { } }", true)]
    [InlineData("class Above : IBomb; class Time : Above { public void Bounce(string word) { } }", false)]
    [InlineData("class Above : IBomb; class Time : Above, IBomb { public void Bounce(int number) { } }", false)]
    [InlineData("class Above : IBomb { public virtual void Bounce(int number) { } } class Time : Above { public override void Bounce(int number) { } }", false)]
    public async Task Methods_replace_the_default_methods_of_interfaces(string classes, bool isRejected) =>
        Assert.Equal(isRejected ? ["ENG017"] : [], await Check($"interface IBomb {{ void Bounce(int number) {{ }} }} {classes}"));

    /// <summary>
    /// Inherited properties take bits of the same mask: 60 + 4 = 64 just fits, and 60 + 5 = 65 does
    /// not.
    /// </summary>
    [Theory]
    [InlineData(60, 4, false)]
    [InlineData(60, 5, true)]
    public async Task A_change_mask_has_64_bits(int above, int own, bool isRejected)
    {
        // Writes the given number of synced properties, named A0, A1 and so on. The two classes
        // use different letters so that the derived one hides nothing of its base.
        static string Fields(char name, int count) =>
            string.Concat(Enumerable.Range(0, count).Select(i => $"[Sync] public partial bool {name}{i} {{ get; set; }}\n"));

        Assert.Equal(isRejected ? ["ENG021"] : [], await Check(
            $"partial class Above : NetworkBehaviour {{ {Fields('A', above)} }} partial class Sample : Above {{ {Fields('B', own)} }}"));
    }

    /// <summary>
    /// Returns the distinct rule ids found in the snippet, or an empty array if there are none. The
    /// callers expect at most one id, so the order of the ids is of no concern.
    /// </summary>
    private static async Task<string[]> Check(string code)
    {
        // The two usings let snippets name engine types directly. They must come first, because
        // using directives have to precede type and namespace declarations.
        var tree = CSharpSyntaxTree.ParseText(
            "using Engine; using Engine.Network;\n" + code, new CSharpParseOptions(LanguageVersion.Latest), cancellationToken: TestContext.Current.CancellationToken);
        // A library needs no Main method. Nullable is on because the snippets annotate types with
        // a question mark.
        var options = new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable);
        // This returns analyzer diagnostics only. An analyzer that throws is reported there under
        // an id of its own, so a crash fails the test instead of looking like silence.
        var found = await CSharpCompilation.Create("Sample", [tree], References, options)
            .WithAnalyzers(Analyzers)
            .GetAnalyzerDiagnosticsAsync(TestContext.Current.CancellationToken);
        // A rule may report several places in one snippet, and the tests only ask whether it
        // spoke.
        return [.. found.Select(static diagnostic => diagnostic.Id).Distinct()];
    }
}
