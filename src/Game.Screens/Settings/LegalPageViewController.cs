using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Settings;

/// <summary>A legal text inside the game, for editions without a web page for it.</summary>
/// <param name="TitleKey">Key of the heading. The key of the text is the same with "_text" at the end.</param>
public sealed record LegalPage([property: TextKey] string TitleKey)
{
    [TextKey] public string TextKey => $"{TitleKey}_text";
}

/// <summary>Shows a long text.</summary>
[Screen]
public sealed partial class LegalPageViewController : PopupController<LegalPageView, LegalPage>
{
    [Sample] private static LegalPage Sample() => new("privacy_policy");
}
