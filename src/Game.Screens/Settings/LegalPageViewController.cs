using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Settings;

/// <summary>What players have a right to know, for editions without a web page that says it.</summary>
/// <param name="TitleKey">The key of the heading; that of the text ends in "_text".</param>
public sealed record LegalPage([property: TextKey] string TitleKey)
{
    [TextKey] public string TextKey => $"{TitleKey}_text";
}

/// <summary>Shows a long text to read.</summary>
[Screen]
public sealed partial class LegalPageViewController : PopupController<LegalPageView, LegalPage>
{
    [Sample] private static LegalPage Sample() => new("privacy_policy");
}
