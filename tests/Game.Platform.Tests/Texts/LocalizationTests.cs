using Engine.Ui;
using Game.Platform.Device;
using Game.Platform.Tests.Device;
using Game.Platform.Texts;
using Game.Testing;

namespace Game.Platform.Tests.Texts;

public sealed class LocalizationTests : RuntimeTest
{
    [Fact]
    public void Labels_change_their_language_while_they_are_on_the_screen()
    {
        Choose("zh-CN");
        var plain = Create<Text>();
        plain.Key = "character_lion";
        var loud = Create<Text>().AddComponent<LocalizedText>();
        (loud.Key, loud.TextProcessingMode) = ("character_lion", TextProcessingMode.AllUpperCase);
        var label = loud.GetComponent<Text>()!;
        Assert.Equal(("狮子", "狮子"), (plain.Value, label.Value));

        var hidden = Create<Text>();
        hidden.Key = "character_lion";
        hidden.SceneObject.SetActive(false);
        Choose("en");
        Assert.Equal(("Lion", "LION", "狮子"), (plain.Value, label.Value, hidden.Value));
        hidden.SceneObject.SetActive(true);
        Assert.Equal("Lion", hidden.Value);
    }

    [Fact]
    public void A_switch_tells_everyone_in_order_and_only_when_there_is_one()
    {
        LocalizationManager.Initialize();
        var heard = new List<string>();
        Localization.StringsLoaded += static () => throw new InvalidOperationException();
        Localization.StringsLoaded += () => heard.Add("loaded");
        Localization.LanguageChanged += () => heard.Add("changed");
        Choose("zh-CN", () => heard.Add("done"));
        Assert.Equal(["loaded", "done", "changed"], heard);
        Choose("zh-CN", () => heard.Add("same"));
        Assert.Equal("same", heard[^1]);
        Assert.Equal(4, heard.Count);
        Assert.Equal("zh-CN", Runtime.Current.Get<PreferenceStore>().GetString("Localization.SelectedLanguage"));

        Runtime.Current.Get<AssetDatabase>().Reload(Runtime.Current.Get<AssetDatabase>().Main, "animals/lion/lion.texts");
        SpinWait.SpinUntil(() => { Frames(1); return heard.Count > 4; }, TimeSpan.FromSeconds(30));
        Assert.Equal("loaded", heard[^1]);
    }

    [Fact]
    public void A_text_that_is_missing_or_broken_shows_its_key()
    {
        Choose("en");
        var table = (LanguageData)LocalizationManager.GetCurrentLanguageStrings();
        (table["greeting"], table["broken"], table["red"]) = ("Hi {0}, {{you}}", "{", "<color=\"#ff0000\">a</color>");
        Assert.Equal("Hi Ann, {you}", Localize("greeting", "Ann", 5));
        Assert.Equal("Hi 1,040, {you}", Localize("greeting", 1040));
        Assert.Equal("greeting", Localize("greeting"));
        Assert.Equal("broken", Localize("broken"));
        Assert.Equal("<color=#ff0000>a</color>", Localize("red"));
        Assert.Equal("nobody_knows", Localize("nobody_knows"));
        Assert.Equal("", Localize(" "));
        Assert.Equal("LION", StringUtils.GetLocalizedStringWithFallbackWithPreprocessing("nobody_knows", "character_lion", TextProcessingMode.AllUpperCase));
        Assert.Equal("TIGER", StringUtils.GetLocalizedStringWithFallbackWithPreprocessing("character_tiger", "character_lion", TextProcessingMode.AllUpperCase));
        Assert.Equal((true, false), (LocalizationManager.ContainsKey("greeting"), LocalizationManager.ContainsKey("nobody_knows")));
    }

    [Theory]
    [InlineData(LanguageEnum.English, TextProcessingMode.FirstUpperCase, "hELLO wORLD", "Hello world")]
    [InlineData(LanguageEnum.English, TextProcessingMode.TitleCase, "hELLO wORLD", "Hello World")]
    [InlineData(LanguageEnum.Turkish, TextProcessingMode.AllUpperCase, "istanbul ısı", "İSTANBUL ISI")]
    [InlineData(LanguageEnum.Turkish, TextProcessingMode.AllLowerCase, "IĞDIR İZMİR", "ığdır izmir")]
    [InlineData(LanguageEnum.English, TextProcessingMode.FirstUpperCase, "", "")]
    public void Capitals_follow_the_language(LanguageEnum language, TextProcessingMode mode, string text, string expected) =>
        Assert.Equal(expected, new LocalizedString(text, language).ToProcessingMode(mode).Text);

    [Theory]
    [InlineData("zh", "CN", "zh-CN")]
    [InlineData("en", "GB", "en")]
    [InlineData("pt", "BR", "en")]
    [InlineData("", "", "en")]
    public void The_texts_first_speak_the_language_of_the_device(string language, string region, string expected)
    {
        Runtime.Set<IDeviceInfoRetriever>(new FakeDevice(language, region));
        LocalizationManager.Initialize();
        Assert.Equal(expected, LocalizationManager.SelectedLanguage);
    }

    [Theory]
    [InlineData("سلام", "\ufeb3\ufefc\ufee1")]
    [InlineData("باب 12 مرة", "\ufe91\ufe8e\ufe8f 21 \ufee3\ufeae\ufe93")]
    [InlineData("<b>باب</b> {x}", "<b>\ufe91\ufe8e\ufe8f</b> {x}")]
    public void Arabic_arrives_joined_for_labels_that_run_from_right_to_left(string text, string expected)
    {
        var label = Create<Text>();
        Localizer.ApplyLocalization(label, new LocalizedString(text, LanguageEnum.Arabic));
        Assert.Equal((expected, true), (label.Value, label.IsRightToLeft));
        Localizer.ApplyLocalization(label, new LocalizedString("door", LanguageEnum.English));
        Assert.Equal(("door", false), (label.Value, label.IsRightToLeft));
    }

    [Theory]
    [InlineData("en", "2,000 1,234.5")]
    [InlineData("de-AT", "2.000 1.234,5")]
    public void Numbers_follow_the_language(string language, string expected)
    {
        var culture = LanguageInfo.Create(language).CultureInfo;
        Assert.Equal(expected, $"{ValueTexts.Write(2000, null, culture)} {ValueTexts.Write(1234.5f, null, culture)}");
    }

    private static T Create<T>() where T : Component, new() => new SceneObject("Label").AddComponent<T>();

    private void Choose(string language, Action? done = null)
    {
        LocalizationManager.Initialize();
        var isDone = false;
        LocalizationManager.StartSetPreferredLanguage(language, () =>
        {
            isDone = true;
            done?.Invoke();
        });
        SpinWait.SpinUntil(() => { Frames(1); return isDone; }, TimeSpan.FromSeconds(30));
        Frames(1);
    }
}
