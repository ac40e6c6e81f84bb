namespace Game.Screens.Tutorials;

/// <summary>Only tells analytics that the player has started the tutorial.</summary>
public sealed partial class OnboardingAnalyticsStartTutorialStep : OnboardingTutorialStep
{
    public override void FixedUpdate() => Finished();
}
