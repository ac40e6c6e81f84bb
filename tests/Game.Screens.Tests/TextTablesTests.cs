using System.Reflection;
using System.Text.RegularExpressions;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Platform.Texts;
using Game.Platform.Ui;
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
    }

    [Fact]
    public void No_table_lacks_a_text_or_a_placeholder_of_another()
    {
        Assert.Equal(["zh-CN", "en"], _tables.Keys);
        var problems = from key in _tables.Values.SelectMany(static table => table.Keys).Distinct()
                       from table in _tables
                       let text = table.Value.GetValueOrDefault(key)
                       where string.IsNullOrWhiteSpace(text) || Marks(text) != Marks(_tables["en"].GetValueOrDefault(key, ""))
                       select $"{table.Key} lacks \"{key}\", or its placeholders and tags differ.";
        AssertNone(problems);
    }

    [Fact]
    public void Every_text_that_content_asks_for_is_there()
    {
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        var asked = from name in content.AssetNames
                    let template = content.Load<SceneObject>(name)
                    where template.Exists()
                    from component in template.GetComponentsInChildren<Component>(includeInactive: true)
                    from key in component is Text text ? [text.Key] : TextKeys(component)
                    where key.Length > 0 && !_tables["en"].ContainsKey(key)
                    select $"{name} asks for \"{key}\".";
        AssertNone(asked);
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
    public void Every_text_that_an_asset_names_is_there()
    {
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        var asked = from name in content.AssetNames
                    let asset = content.Load<DataAsset>(name)
                    where asset.Exists()
                    from key in TextKeys(asset)
                    where key.Length > 0 && !_tables["en"].ContainsKey(key)
                    select $"{name} names \"{key}\".";
        AssertNone(asked);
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
    public void Assets_name_texts_also_in_their_parts()
    {
        var lion = new CharacterObject { NameKey = "lion", Skins = [new CharacterObjectSkin { Name = "fur" }] };
        Assert.Equal(["lion", "fur", "fur_with_line_break"], TextKeys(lion));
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
        Assert.True(list.Length == 0, $"{HowToAdd}\n{string.Join('\n', list)}");
    }

    /// <summary>The keys in an asset and in the records that it holds.</summary>
    private static IEnumerable<string> TextKeys(object record)
    {
        var type = record.GetType();
        var own = from property in type.GetProperties()
                  let mark = property.GetCustomAttribute<TextKeyAttribute>()
                  where mark != null && property.GetValue(record) is string { Length: > 0 }
                  from ending in mark.Endings.Prepend("")
                  select property.GetValue(record) + ending;
        var inner = from field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                    let value = field.GetValue(record)
                    from part in value as IEnumerable<object> ?? [value]
                    where part is not (null or EngineObject) && part.GetType().Assembly.GetName().Name!.StartsWith("Game.", StringComparison.Ordinal) && part.GetType().IsClass
                    from key in TextKeys(part)
                    select key;
        return own.Concat(inner);
    }

    private static string Marks(string text) => string.Join(' ', Mark.Matches(text).Select(static mark => mark.Value).Order(StringComparer.Ordinal));

    [GeneratedRegex(@"\{\d+[^}]*\}|</?(b|size|color)[^>]*>")]
    private static partial Regex Mark { get; }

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
