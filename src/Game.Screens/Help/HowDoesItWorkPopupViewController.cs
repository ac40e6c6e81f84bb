/*
 * Shows the heading and cards that the configuration holds for the tutorial given as the model.
 * The back button and the view's own handler both end in Leave, which plays the exit animation
 * before it closes.
 */
using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Help;

/// <summary>Explains a feature in three cards, until the player closes it.</summary>
[Screen, HoldsOthers]
public sealed partial class HowDoesItWorkPopupViewController : PopupController<HowDoesItWorkPopupView, HowDoesItWorkTutorials>
{
    [Dependency] private partial HowDoesItWorkConfigObject Config { get; }
    [Dependency] private partial EventSystem Events { get; }

    /// <summary>
    /// Stays true once leaving has begun, so a second press during the animation cannot close twice
    /// or run OnClose again.
    /// </summary>
    private bool _isClosing;

    /// <summary>Runs when the player closes the explanation.</summary>
    public Action? OnClose { get; set; }

    [Bind] public string Heading => Config[Model].Title;
    [Bind] public IReadOnlyList<HowDoesItWorkCardData> Cards => Config[Model].Cards;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
    }

    protected override void OnBackPressed() => Leave();

    /// <summary>Plays the closing animation, and closes.</summary>
    [Handler]
    private void Leave()
    {
        if (_isClosing)
            return;

        _isClosing = true;
        // OnClose comes last, so its code runs after Close has been called.
        ViewInstance.Wait(ViewInstance.DoExitAnimation(), InputBlock.OutsideMatches(), () =>
        {
            Close();
            Events.CalmFingers();
            OnClose?.Invoke();
        });
    }

    [Sample] private static HowDoesItWorkTutorials Sample() => HowDoesItWorkTutorials.ClanHelpTutorial;
}
