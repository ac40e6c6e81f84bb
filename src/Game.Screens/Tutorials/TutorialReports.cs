using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Screens.Tutorials;

/// <summary>Tells analytics how far players get in the tutorials of the menus.</summary>
internal sealed partial class TutorialReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    private static float Now => (float)Runtime.Current.Time.RealNow;

    /// <summary>Reports the start of a tutorial.</summary>
    public void Begin(ConditionalTutorialType type)
    {
        PlayerPreferences.IncrementConditionalOnboardingInteractionId();
        Analytics.Send(new Begun(PlayerPreferences.OnboardingInteractionId(), $"{type}", Now));
    }

    /// <summary>Reports a finished step.</summary>
    /// <param name="step">The step's index, counted from 0.</param>
    public void FinishStep(ConditionalTutorialType type, int step) =>
        Analytics.Send(new TutorialStepDone(PlayerPreferences.OnboardingInteractionId(), $"{type}", step, Now));

    /// <summary>Reports the end of a tutorial.</summary>
    public void End(ConditionalTutorialType type) =>
        Analytics.Send(new Ended(PlayerPreferences.OnboardingInteractionId(), $"{type}", Now));

    [AnalyticsEvent("OnboardingConditionalBegin")]
    private sealed record Begun(int ConditionalOnboardingInteractionId, string ConditionalOnboardingBeginName, float TimeSinceStartup);

    [AnalyticsEvent("OnboardingConditionalEnd")]
    private sealed record Ended(int ConditionalOnboardingInteractionId, string ConditionalOnboardingEndName, float TimeSinceStartup);
}

/// <summary>The player has finished a step of a tutorial in the menus.</summary>
[AnalyticsEvent("ConditionalOnboardingStep")]
internal sealed record TutorialStepDone(int ConditionalOnboardingInteractionId, string ConditionalOnboardingName, int ConditionalOnboardingStepNumber, float TimeSinceStartup);
