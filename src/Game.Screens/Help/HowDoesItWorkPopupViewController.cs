using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Help;

/// <summary>Explains something in three cards, until the player has read enough.</summary>
[Screen, HoldsOthers]
public sealed partial class HowDoesItWorkPopupViewController : PopupController<HowDoesItWorkPopupView, HowDoesItWorkTutorials>
{
    [Dependency] private partial HowDoesItWorkConfigObject Config { get; }

    private bool _isClosing;

    /// <summary>Runs when the player has read enough.</summary>
    public Action? OnClose { get; set; }

    [Bind] public string Heading => Config[Model].Title;
    [Bind] public IReadOnlyList<HowDoesItWorkCardData> Cards => Config[Model].Cards;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
    }

    protected override void OnBackPressed() => Leave();

    /// <summary>The explanation goes as it came.</summary>
    [Handler]
    private void Leave()
    {
        if (_isClosing)
            return;

        _isClosing = true;
        ViewInstance.Wait(ViewInstance.DoExitAnimation(), InputBlock.OutsideMatches(), () =>
        {
            Close();
            OnClose?.Invoke();
        });
    }

    [Sample] private static HowDoesItWorkTutorials Sample() => HowDoesItWorkTutorials.ClanHelpTutorial;
}
