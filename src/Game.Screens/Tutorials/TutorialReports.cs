using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Screens.Tutorials;

/// <summary>Tells analytics how far players come in the tutorials of the menus, each of which can lead over several screens.</summary>
internal sealed partial class TutorialReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private ConditionalTutorialType _current = ConditionalTutorialType.None;
    private int _step;

    private static float Now => (float)Runtime.Current.Time.RealNow;

    /// <summary>Somebody is shown the first thing of a tutorial, or the next one.</summary>
    public void Begin(ConditionalTutorialType type)
    {
        if (_current == type && _step > 0)
            return;

        (_current, _step) = (type, 0);
        PlayerPreferences.IncrementConditionalOnboardingInteractionId();
        Analytics.Send(new Begun(PlayerPreferences.OnboardingInteractionId(), $"{type}", Now));
    }

    /// <summary>He has done it.</summary>
    public void FinishStep() => Analytics.Send(new TutorialStepDone(PlayerPreferences.OnboardingInteractionId(), $"{_current}", _step++, Now));

    /// <summary>That was all.</summary>
    public void End()
    {
        Analytics.Send(new Ended(PlayerPreferences.OnboardingInteractionId(), $"{_current}", Now));
        _current = ConditionalTutorialType.None;
    }

    [AnalyticsEvent("OnboardingConditionalBegin")]
    private sealed record Begun(int ConditionalOnboardingInteractionId, string ConditionalOnboardingBeginName, float TimeSinceStartup);

    [AnalyticsEvent("OnboardingConditionalEnd")]
    private sealed record Ended(int ConditionalOnboardingInteractionId, string ConditionalOnboardingEndName, float TimeSinceStartup);
}

/// <summary>The player has come further in a tutorial of the menus.</summary>
[AnalyticsEvent("ConditionalOnboardingStep")]
internal sealed record TutorialStepDone(int ConditionalOnboardingInteractionId, string ConditionalOnboardingName, int ConditionalOnboardingStepNumber, float TimeSinceStartup);
