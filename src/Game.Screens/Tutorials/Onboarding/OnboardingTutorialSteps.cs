namespace Game.Screens.Tutorials;

/// <summary>The steps of a player's first match, in their order.</summary>
public sealed partial class OnboardingTutorialSteps : DataAsset
{
    [Field] public List<OnboardingTutorialStep> Steps { get; private set; } = [];
}
