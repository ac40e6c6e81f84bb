/*
 * Checks how text files are read, searched for mistakes and reloaded, using real files in a
 * temporary folder. The constructor puts the language list there, builds a runtime on the folder
 * and enters its scope; Write then adds the files a test needs. Two tests ask the asset database
 * for its problems, and the third changes files under a running game and reloads them by hand.
 */
using Game.Platform.Texts;

namespace Game.Platform.Tests.Texts;

public sealed class TextFileTests : IDisposable
{
    private const string Shop = "shop\n  en: Shop\n  zh-CN: 商店\n";

    private readonly string _folder = Directory.CreateTempSubdirectory("texts").FullName;
    private readonly Runtime _runtime;
    private readonly Runtime.Scope _scope;

    public TextFileTests()
    {
        ContentTypes.Include(typeof(LocalizationManager).Assembly);
        // The order of the languages matters: the message about a wrong language lists them as
        // they stand here, zh-CN before en.
        Write("localization_metadata.json", """{"build_time_languages": ["zh-CN", "en"], "vrel_i18n_version": "1.0.0"}""");
        _runtime = new Runtime(new RuntimeOptions { ContentFolder = _folder, PersistentFolder = Path.Combine(_folder, "kept") });
        _scope = _runtime.Enter();
    }

    private AssetDatabase Assets => _runtime.Get<AssetDatabase>();

    [Theory]
    [InlineData("shop\n  en: Shop", "1): \"shop\" has no text in zh-CN.")]
    [InlineData("shop\n  en:\n  zh-CN: 商店", "1): \"shop\" has no text in en.")]
    [InlineData(Shop + "\n" + Shop, "5): The key \"shop\" stands in line 1, too.")]
    [InlineData(Shop + "  en: Store", "4): \"shop\" has two texts in en.")]
    [InlineData(Shop + "  fr: Magasin", "4): A text begins with its language: zh-CN:, en:.")]
    [InlineData("shop Shop\n", "1): \"shop Shop\" is no key")]
    [InlineData("left\n  en: {0} left\n  zh-CN: 剩下{1}", "1): The tokens and tags of \"left\" differ")]
    [InlineData("left\n  en: <b>Left</b>\n  zh-CN: 剩下", "1): The tokens and tags of \"left\" differ")]
    [InlineData("left\n  en: {{0}\n  zh-CN: 剩下", "1): \"left\" has a single brace in en")]
    public void A_mistake_is_an_error_with_its_line(string texts, string expected)
    {
        Write("shop.texts", texts);
        // Single also demands that one mistake brings no further problems with it.
        Assert.StartsWith("shop.texts(" + expected, Assert.Single(Assets.Main.Check()).ToString());
    }

    [Fact]
    public void A_text_stands_in_one_file_only_and_in_no_table()
    {
        Write("shop/shop.texts", Shop);
        Write("ui/ui.texts", "# What many screens say.\nok\n  en: OK\n  zh-CN: 好\n" + Shop);
        Write("localization/en.json", """{"vrel_i18n_version": "1.0.0", "shop": "Shop", "new_key": "New"}""");
        var problems = Assets.Main.Check().Select(static problem => problem.ToString()).ToArray();
        Assert.Equal(2, problems.Length);
        // The table holds "shop" too, but only the key that no text file has may follow the colon.
        Assert.EndsWith(": new_key.", problems[0]);
        Assert.Equal("ui/ui.texts(5): The key \"shop\" stands in shop/shop.texts(1), too.", problems[1]);
    }

    [Fact]
    public void Texts_follow_their_files_while_the_game_runs()
    {
        Write("shop.texts", "shop\n  en: Shop"); // the file is not finished yet
        LocalizationManager.Initialize();
        LocalizationManager.StartSetPreferredLanguage("en");
        // An entry without its zh-CN text is not used, even for English, so the key itself
        // appears.
        Assert.Equal("shop", Localize("shop"));

        // Replace minds the case and leaves the key "shop" alone. The file gets a backslash and an
        // n, which must come out as a line break.
        Write("shop.texts", Shop.Replace("Shop", "The\\nshop"));
        Write("clan.texts", "clan\n  en: Clan: {0}\n  zh-CN: 部落：{0}");
        Assets.Reload(Assets.Main, "shop.texts");
        Assets.Reload(Assets.Main, "clan.texts");
        _runtime.Frame(0.01);
        Assert.Equal(("The\nshop", "Clan: 5"), (Localize("shop"), Localize("clan", 5)));
    }

    public void Dispose()
    {
        // The scope is left before its runtime ends, and the folder goes last because the runtime
        // works on it.
        _scope.Dispose();
        _runtime.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Write(string path, string text)
    {
        var file = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
