using System.Text.RegularExpressions;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Instincts;
using Game.Platform.Texts;
using Game.Screens.Hud;
using Game.Screens.Widgets;
using Game.Testing;

namespace Game.Screens.Tests;

public sealed partial class TextTablesTests : RuntimeTest
{
    private const string HowToAdd = "Texts stand in files such as content/shop/shop.texts, beside what they belong to.";

    private readonly Dictionary<string, IReadOnlyDictionary<string, string>> _tables;

    public TextTablesTests()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        LocalizationManager.Initialize();
        _tables = LocalizationManager.BuildTimeLanguages.ToDictionary(static language => language.Id, static language => TextsIn(language.Id));

        // A file with a mistake is not loaded, and all its texts are missing.
        AssertNone(Logged.Where(static entry => entry.Type >= LogType.Error).Select(static entry => entry.Text));
    }

    [Fact]
    public void No_widget_shows_a_key_as_it_is_written()
    {
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        var shown = from name in content.AssetNames
                    let template = content.Load<SceneObject>(name)
                    where template.Exists()
                    from text in template.GetComponentsInChildren<Text>(includeInactive: true).Select(static text => text.Value)
                        .Concat(template.GetComponentsInChildren<PrimaryButton>(includeInactive: true).Select(static button => button.Text))
                    where _tables["en"].ContainsKey(text)
                    select $"{name} shows \"{text}\" itself: write key=\"{text}\".";
        AssertNone(shown);
    }

    [Fact]
    public void Every_item_and_instinct_has_a_name()
    {
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        var items = LocalMetagameConfigClient.GetLocalGameConfig().ConfigItems.Items.SelectMany(static item => new[] { $"item_{item.Key}", $"item_{item.Key}_desc" });
        var instincts = from name in content.AssetNames
                        let animal = content.Load<SceneObject>(name)
                        where animal.Exists()
                        from instinct in animal.GetComponents<PrimalInstinct>()
                        where instinct is not SpeedFlowPrimalInstinct // that of a creature
                        select $"primal_instinct_{instinct.ID}";
        AssertNone(items.Concat(instincts).Where(key => !_tables["en"].ContainsKey(key)));
    }

    [Fact]
    public void Every_text_that_code_asks_for_is_there()
    {
        // Pages from outside bring their own texts.
        string[] without = ["/obj/", "/src/Engine", "/Game.Platform/Pages/", "/Game.Platform/Popups/"];
        var asked = from file in Directory.EnumerateFiles(ContentFolder.Find("src"), "*.cs", SearchOption.AllDirectories)
                    where !without.Any(file.Contains)
                    from call in Calls.Matches(File.ReadAllText(file))
                    from key in Keys.Matches(call.Groups["asked"].Value).Select(static key => key.Groups["key"].Value)
                    let pattern = new Regex($"^{string.Join(".+", Gaps.Split(key).Select(Regex.Escape))}$")
                    where !_tables["en"].Keys.Any(pattern.IsMatch)
                    select $"{Path.GetFileName(file)} asks for \"{key}\".";
        AssertNone(asked);
    }

    private static void AssertNone(IEnumerable<string> problems)
    {
        var list = problems.ToArray();
        Assert.True(list.Length == 0, $"{string.Join('\n', list)}\n{HowToAdd}");
    }

    /// <summary>What stands in the brackets of a call that takes keys, or is given to a key.</summary>
    [GeneratedRegex("""
        \b(GetLocalizedStringWithFallbackWithPreprocessing|Localize|LocalizeRaw|ContainsKey|ShowLocalizedMessage|ShowMessage|Refuse|Say|Join|Screens\.Ask|Screens\.Tell|PopupButton)\((?<asked>([^()]|(?<open>\()|(?<-open>\)))*(?(open)(?!)))\)
        |\.Key\ =\ (?<asked>[^;,)]*)
        |TextKey\]\ .*=>?\ (?<asked>"[^"]*";)
        |\bnew\(Page\.\w+,\ (?<asked>"[^"]*")
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Calls { get; }

    [GeneratedRegex(@"""(?<key>[a-z]([a-z0-9_-]|\{[^}""]*\})*)""")]
    private static partial Regex Keys { get; }

    /// <summary>What a key leaves open that is put together; it must fit at least one text.</summary>
    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex Gaps { get; }
}
