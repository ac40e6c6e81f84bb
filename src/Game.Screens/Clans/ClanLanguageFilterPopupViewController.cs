using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Clans;

/// <summary>Lets the player choose the languages of the clans to search. At least one stays selected.</summary>
[Screen]
public sealed partial class ClanLanguageFilterPopupViewController : PopupController<ClanLanguageFilterPopupView, IReadOnlyList<string>>
{
    private const int MostLanguages = 3;

    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The codes of the chosen languages.</summary>
    [Bind] public partial IReadOnlyList<string> Chosen { get; private set; } = [];

    /// <summary>All languages, those first that were selected when the popup opened.</summary>
    [Bind] public partial IReadOnlyList<LanguageOption> Options { get; private set; } = [];

    protected override void Present()
    {
        Chosen = Model;
        Options = [.. LocalizationPreferences.EnabledLanguages.OrderBy(code => !Model.Contains(code)).ThenBy(static code => code, StringComparer.Ordinal).Select(code => new LanguageOption(this, code))];
        base.Present();
    }

    [Handler]
    private void Toggle(LanguageOption option)
    {
        if (!option.IsSelected && Chosen.Count >= MostLanguages)
            Wireframe.ShowMessage("err_languages_limit_reached", ToastMessageType.ForbiddenAction);
        else if (!option.IsSelected)
            Chosen = [.. Chosen, option.Code];
        else if (Chosen.Count > 1)
            Chosen = [.. Chosen.Where(code => code != option.Code)];
    }

    [Sample] private static IReadOnlyList<string> Sample() => ["zh-CN"];
}

/// <summary>A language in the list.</summary>
public sealed partial class LanguageOption(ClanLanguageFilterPopupViewController popup, string code)
{
    public string Code => code;
    [Bind] public string Name => LocalizationPreferences.GetLanguageName(code);
    [Bind] public bool IsSelected => popup.Chosen.Contains(code);
}
