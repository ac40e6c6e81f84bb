using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Help;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Blasts;

/// <summary>Explains the shooting gallery. On the first visit, the popup stays open for a minimum time to be read.</summary>
[Screen, HoldsOthers]
public sealed partial class BlastOnboardingPopupViewController : PopupController<BlastOnboardingPopupView>
{
    private const int GotItWaitTimeInSeconds = 5;

    [Dependency] private partial BlastExplanation Explanation { get; }

    /// <summary>Whether the popup can only be closed by its button, which appears after a delay.</summary>
    [Bind] public partial bool IsFirstView { get; set; }

    [Bind] public partial int SecondsLeft { get; private set; }

    [Bind] public IReadOnlyList<HowDoesItWorkCardData> Cards => Explanation.Cards;
    [Bind] public bool CanGoOn => SecondsLeft <= 0;
    [Bind] public string GotIt => ReadingTime.Label("char_upgrade_transition_popup_got_it", SecondsLeft);

    protected override void Present()
    {
        base.Present();
        if (IsFirstView)
            ViewInstance.StartRoutine(Read());
    }

    protected override void OnBackPressed()
    {
        if (!IsFirstView || CanGoOn)
            base.OnBackPressed();
    }

    private IEnumerator<Wait> Read()
    {
        for (SecondsLeft = GotItWaitTimeInSeconds; SecondsLeft > 0; SecondsLeft--)
            yield return Wait.Seconds(1);
    }

    [Sample] private static Action<BlastOnboardingPopupViewController> Sample() => static popup => popup.IsFirstView = true;
}

/// <summary>The three cards that explain the shooting gallery.</summary>
public sealed partial class BlastExplanation : DataAsset
{
    [Field] public List<HowDoesItWorkCardData> Cards { get; private set; } = [];
}
