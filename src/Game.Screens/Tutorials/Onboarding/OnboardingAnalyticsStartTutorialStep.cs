namespace Game.Screens.Tutorials;

/// <summary>Does nothing but tell that the player has begun.</summary>
public sealed partial class OnboardingAnalyticsStartTutorialStep : OnboardingTutorialStep
{
    public override void FixedUpdate() => Finished();
}
