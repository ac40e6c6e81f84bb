using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Help;

/// <summary>Explains something in three cards, until the player has read enough.</summary>
[Screen]
public sealed partial class HowDoesItWorkPopupViewController : PopupController<HowDoesItWorkPopupView, HowDoesItWorkTutorials>
{
    [Dependency] private partial HowDoesItWorkConfigObject Config { get; }
    [Dependency] private partial PlayerPreferencesVolatile Preferences { get; }

    [Bind] public string Heading => Config[Model].Title;
    [Bind] public IReadOnlyList<HowDoesItWorkCardData> Cards => Config[Model].Cards;

    protected override void Present()
    {
        base.Present();
        Preferences.IsShowingPopup = true;
    }

    protected override void Dismiss()
    {
        base.Dismiss();
        Preferences.IsShowingPopup = false;
    }

    [Sample] private static HowDoesItWorkTutorials Sample() => HowDoesItWorkTutorials.ClanHelpTutorial;
}
