using Engine.Ui;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Settings;

/// <summary>A language in the list.</summary>
/// <param name="IsAvailable">Whether the game is translated into the language.</param>
public sealed record LanguageChoice(string Code, bool IsAvailable)
{
    public float Opacity => IsAvailable ? 1 : 0.45f;
    public string Name => LocalizationPreferences.GetLanguageName(Code);
    public Sprite? Flag => FlagConfigObject.GetFlagDataByLanguage(Code).Sprite;
    public bool IsSelected => string.Equals(Code, LocalizationManager.SelectedLanguage, StringComparison.OrdinalIgnoreCase);
}

/// <summary>Lets the player choose a language, which all texts on the screen take on at once.</summary>
[Screen]
public sealed partial class ChangeLanguageViewController : PopupController<LanguagePopupView>
{
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The present language first, then the others of the game, and last those without a translation.</summary>
    [Bind]
    public IReadOnlyList<LanguageChoice> Languages { get; } =
    [
        .. from code in LocalizationPreferences.EnabledLanguages.Except(LocalizationPreferences.IgnoredLanguages)
           orderby code != LocalizationManager.SelectedLanguage, code
           select new LanguageChoice(code, IsAvailable: true),
        .. from code in LocalizationPreferences.AllLanguages.Except(LocalizationPreferences.EnabledLanguages).Except(LocalizationPreferences.IgnoredLanguages)
           select new LanguageChoice(code, IsAvailable: false),
    ];

    /// <summary>Whether the texts are being loaded.</summary>
    [Bind] public partial bool IsLoading { get; private set; }

    [Handler]
    private void Choose(LanguageChoice language)
    {
        if (!language.IsAvailable)
            Wireframe.ShowMessage("coming_soon", ToastMessageType.ForbiddenAction);
        else if (language.IsSelected)
            Close();
        else if (!IsLoading)
            Switch(language.Code).Forget();
    }

    private async Task Switch(string code)
    {
        IsLoading = true;
        PlayerPreferences.Language = code;
        await Localization.SetPreferredLanguageAsync(code);
        Close();
    }
}
