/*
 * Compares the text tables with the places that use them, in both directions: keys that code,
 * items and instincts ask for must exist, and each key must occur somewhere in code or content.
 * The constructor loads one table per language, and the tests look keys up in the English one.
 * Keys composed in code are reduced to patterns, in which a star stands for each placeholder. The
 * tests gather their findings as lazy queries and hand them to AssertNone, which reports them all
 * at once.
 */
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
    /// <summary>
    /// AssertNone puts this below the list of problems, so that whoever breaks a test learns where
    /// texts belong.
    /// </summary>
    private const string HowToAdd = "Texts stand in files such as content/shop/shop.texts, beside what they belong to.";

    /// <summary>
    /// Matches a placeholder from its opening brace to the one that closes it, even with braces
    /// inside. In {Pick({a})} the inner brace is counted as open and then as closed, so the match
    /// ends at the last brace. The condition at the end refuses a match while an inner brace is
    /// still open.
    /// </summary>
    private const string Gap = @"\{(?:[^{}]|(?<open>\{)|(?<-open>\}))*(?(open)(?!))\}";

    /// <summary>
    /// Leads from a language's id to its table, and from there from a key to its text.
    /// </summary>
    private readonly Dictionary<string, IReadOnlyDictionary<string, string>> _tables;

    public TextTablesTests()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        LocalizationManager.Initialize();
        // The tables are built after Initialize and before the log is checked, so that mistakes
        // found on the way are in the log by then.
        _tables = LocalizationManager.BuildTimeLanguages.ToDictionary(static language => language.Id, static language => TextsIn(language.Id));

        // A file with a mistake is not loaded at all, so that its texts would be missing below.
        AssertNone(Logged.Where(static entry => entry.Type >= LogType.Error).Select(static entry => entry.Text));
    }

    [Fact]
    public void No_widget_shows_a_key_as_it_is_written()
    {
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        // A widget that shows a key was given it as plain text. Inactive parts are searched too,
        // since they may be shown later, and assets that are no scene objects are skipped.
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
        // Each item needs two texts: an item with the key "axe" needs item_axe and item_axe_desc.
        var items = LocalMetagameConfigClient.GetLocalGameConfig().ConfigItems.Items.SelectMany(static item => new[] { $"item_{item.Key}", $"item_{item.Key}_desc" });
        var instincts = from name in content.AssetNames
                        let animal = content.Load<SceneObject>(name)
                        where animal.Exists()
                        from instinct in animal.GetComponents<PrimalInstinct>()
                        where instinct is not SpeedFlowPrimalInstinct // this instinct belongs to a creature
                        select $"primal_instinct_{instinct.ID}";
        AssertNone(items.Concat(instincts).Where(key => !_tables["en"].ContainsKey(key)));
    }

    [Fact]
    public void Every_text_that_code_asks_for_is_there()
    {
        // Web pages and live-ops popups have their own texts.
        string[] without = ["/obj/", "/src/Engine", "/Game.LiveOps/Pages/", "/Game.LiveOps/Popups/"];
        // Cuts the arguments out of each call, then the quoted keys out of the arguments. From
        // $"item_{item.Key}_desc" comes item_*_desc, and the test is content if at least one
        // English key fits that pattern.
        var asked = from file in Directory.EnumerateFiles(ContentFolder.Find("src"), "*.cs", SearchOption.AllDirectories)
                    where !without.Any(file.Contains)
                    from call in Calls.Matches(File.ReadAllText(file))
                    from key in Keys.Matches(call.Groups["asked"].Value).Select(static key => key.Groups["key"].Value)
                    let pattern = PatternOf(Gaps.Replace(key, "*"))
                    where !_tables["en"].Keys.Any(pattern.IsMatch)
                    select $"{Path.GetFileName(file)} asks for \"{key}\".";
        AssertNone(asked);
    }

    [Fact]
    public void Every_text_is_shown_somewhere()
    {
        var code = ReadFiles("src", "*.cs").SelectMany(static text => WrittenKeys.Matches(text)).Select(static match => Gaps.Replace(match.Groups["key"].Value, "*"));
        // In content, each word counts as a possible key, wherever it stands in the file.
        var content = ReadFiles("content", "*.xml").Concat(ReadFiles("content", "*.json")).SelectMany(static text => Words.Matches(text)).Select(static match => match.Value);
        var written = code.Concat(content).ToHashSet();
        // Code may append an ending to a key: $"{key}_desc" becomes *_desc, and without its star
        // _desc. Strings with further stars are left to the patterns.
        var endings = written.Select(static key => key.TrimStart('*')).Where(static key => key.StartsWith('_') && !key.Contains('*')).ToArray();
        // A string that ends in an underscore is taken as the start of a composed key, so
        // primal_instinct_ becomes primal_instinct_*. The filter drops strings such as a lone
        // star, whose pattern would fit any key and hide unused texts.
        var patterns = written.Select(static key => key.EndsWith('_') ? key + '*' : key).Where(static key => KeyWithGap.IsMatch(key)).Select(PatternOf).ToArray();
        AssertNone(_tables["en"].Keys.Where(key => !IsShown(key)).Select(static key => $"Nothing shows \"{key}\"."));

        // Tries the whole key first, then takes off a known ending and asks again: item_axe_desc
        // is shown if item_axe is. Endings start with an underscore and so are never empty, which
        // makes the key shorter each time and ends the recursion.
        bool IsShown(string key) => written.Contains(key) || patterns.Any(pattern => pattern.IsMatch(key))
            || endings.Any(ending => key.EndsWith(ending, StringComparison.Ordinal) && IsShown(key[..^ending.Length]));
    }

    /// <param name="key">The key, with a star for each placeholder.</param>
    private static Regex PatternOf(string key) => new($"^{Regex.Escape(key).Replace("\\*", ".+", StringComparison.Ordinal)}$");

    /// <summary>Reads all files except those of the engine, which has its own texts.</summary>
    private static IEnumerable<string> ReadFiles(string folder, string names) =>
        Directory.EnumerateFiles(ContentFolder.Find(folder), names, SearchOption.AllDirectories).Where(static file => !file.Contains("/obj/") && !file.Contains("/src/Engine")).Select(File.ReadAllText);

    /// <summary>
    /// Runs the query once and keeps its results, because they are needed for both the count and
    /// the message.
    /// </summary>
    private static void AssertNone(IEnumerable<string> problems)
    {
        var list = problems.ToArray();
        Assert.True(list.Length == 0, $"{string.Join('\n', list)}\n{HowToAdd}");
    }

    /// <summary>Matches calls and assignments that take text keys, with their arguments.</summary>
    [GeneratedRegex("""
        \b(GetLocalizedStringWithFallbackWithPreprocessing|Localize|LocalizeRaw|ContainsKey|ShowLocalizedMessage|ShowMessage|Refuse|Say|Join|Screens\.Ask|Screens\.Tell|PopupButton)\((?<asked>([^()]|(?<open>\()|(?<-open>\)))*(?(open)(?!)))\)
        |\.Key\ =\ (?<asked>[^;,)]*)
        |TextKey\]\ .*=>?\ (?<asked>"[^"]*";)
        |\bnew\(Page\.\w+,\ (?<asked>"[^"]*")
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Calls { get; }

    /// <summary>
    /// Takes only strings that start with a small letter and contain no spaces or capitals outside
    /// placeholders, so sentences among the arguments are not mistaken for keys.
    /// </summary>
    [GeneratedRegex(@"""(?<key>[a-z]([a-z0-9_-]|\{[^}""]*\})*)""")]
    private static partial Regex Keys { get; }

    /// <summary>Matches the placeholders in a composed key, which must fit at least one text.</summary>
    [GeneratedRegex(Gap)]
    private static partial Regex Gaps { get; }

    /// <summary>Matches a string that is a key or a part of one, including its placeholders.</summary>
    [GeneratedRegex($"\"(?<key>(?:[A-Za-z0-9_-]|{Gap})+)\"")]
    private static partial Regex WrittenKeys { get; }

    /// <summary>
    /// Demands an underscore or hyphen right before the first star: item_* passes, while * and
    /// *_desc do not.
    /// </summary>
    [GeneratedRegex(@"^[A-Za-z0-9_-]*[_-]\*")]
    private static partial Regex KeyWithGap { get; }

    /// <summary>
    /// Underscores and hyphens belong to a word, so a key in content stays in one piece.
    /// </summary>
    [GeneratedRegex("[A-Za-z0-9_-]+")]
    private static partial Regex Words { get; }
}
