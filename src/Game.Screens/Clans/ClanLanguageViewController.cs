using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>A possible language of a clan.</summary>
public sealed record ClanLanguage(string Code, bool IsSelected)
{
    public string Name => LocalizationPreferences.GetLanguageName(Code);
}

/// <summary>
/// Lets the player choose the language of a clan:
/// <c>if (await Present&lt;ClanLanguageViewController&gt;(language) is { Chosen.Length: > 0 } popup)</c>.
/// </summary>
[Screen]
public sealed partial class ClanLanguageViewController : PopupController<ClanLanguagePopupView, string>
{
    /// <summary>The code of the chosen language; empty if the player has closed the popup.</summary>
    public string Chosen { get; private set; } = "";

    /// <summary>All languages, the present one first.</summary>
    [Bind]
    public IReadOnlyList<ClanLanguage> Languages =>
        [.. LocalizationPreferences.AllLanguages.OrderBy(code => code != Model).ThenBy(static code => code, StringComparer.Ordinal).Select(code => new ClanLanguage(code, code == Model))];

    [Handler]
    private void Choose(ClanLanguage language)
    {
        Chosen = language.IsSelected ? "" : language.Code;
        Close();
    }

    [Sample] private static string Sample() => "zh-CN";
}
