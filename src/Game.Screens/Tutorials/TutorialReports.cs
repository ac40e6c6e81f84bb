using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Screens.Tutorials;

/// <summary>Tells analytics how far players come in the tutorials of the menus, each of which can lead over several screens, and past others.</summary>
internal sealed partial class TutorialReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>How much a player has done of what he has begun.</summary>
    private readonly Dictionary<ConditionalTutorialType, int> _steps = [];

    private static float Now => (float)Runtime.Current.Time.RealNow;

    /// <summary>Somebody is shown the first thing of a tutorial, or the next one.</summary>
    public void Begin(ConditionalTutorialType type)
    {
        if (_steps.ContainsKey(type))
            return;

        PlayerPreferences.IncrementConditionalOnboardingInteractionId();
        Analytics.Send(new Begun(PlayerPreferences.OnboardingInteractionId(), $"{type}", Now));
    }

    /// <summary>He has done it.</summary>
    public void FinishStep(ConditionalTutorialType type)
    {
        var step = _steps.GetValueOrDefault(type);
        _steps[type] = step + 1;
        Analytics.Send(new TutorialStepDone(PlayerPreferences.OnboardingInteractionId(), $"{type}", step, Now));
    }

    /// <summary>That was all.</summary>
    public void End(ConditionalTutorialType type)
    {
        _steps.Remove(type);
        Analytics.Send(new Ended(PlayerPreferences.OnboardingInteractionId(), $"{type}", Now));
    }

    [AnalyticsEvent("OnboardingConditionalBegin")]
    private sealed record Begun(int ConditionalOnboardingInteractionId, string ConditionalOnboardingBeginName, float TimeSinceStartup);

    [AnalyticsEvent("OnboardingConditionalEnd")]
    private sealed record Ended(int ConditionalOnboardingInteractionId, string ConditionalOnboardingEndName, float TimeSinceStartup);
}

/// <summary>The player has come further in a tutorial of the menus.</summary>
[AnalyticsEvent("ConditionalOnboardingStep")]
internal sealed record TutorialStepDone(int ConditionalOnboardingInteractionId, string ConditionalOnboardingName, int ConditionalOnboardingStepNumber, float TimeSinceStartup);
