/*
 * Shows the rules and, on a first visit, holds the back button until a countdown ends. SecondsLeft
 * drives both the label and CanClose; it starts at 0, so on later visits the popup can be closed
 * at once.
 */
using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Collections;

/// <summary>Explains the album of cards. On the first visit, the popup stays open for some seconds to be read.</summary>
[Screen]
public sealed partial class LiveOpsCollectionsRulesPopupViewController : PopupController<LiveOpsCollectionsRulesPopupView>
{
    private const int SecondsToRead = 3;

    [Bind] public partial int SecondsLeft { get; private set; }

    [Bind] public string Label => ReadingTime.Label("char_upgrade_transition_popup_got_it", SecondsLeft);
    [Bind] public bool CanClose => SecondsLeft <= 0;
    [Bind] public partial bool IsFirstTime { get; private set; }

    protected override void Present()
    {
        base.Present();
        IsFirstTime = PlayerPreferences.FirstTimeOpeningCollections;
        if (IsFirstTime)
            ViewInstance.StartRoutine(CountDown());
    }

    protected override void OnBackPressed()
    {
        if (CanClose)
            base.OnBackPressed();
    }

    [Handler] private void Leave() => BackViewController();

    private IEnumerator<Wait> CountDown()
    {
        // Shows 3, 2 and 1 for a second each; at 0 the loop ends and CanClose becomes true.
        for (SecondsLeft = SecondsToRead; SecondsLeft > 0; SecondsLeft--)
            yield return Wait.Seconds(1);

        // Cleared only after the full countdown, so if the routine stops early, the next visit
        // counts down again.
        PlayerPreferences.FirstTimeOpeningCollections = false;
    }
}
