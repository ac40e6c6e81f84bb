namespace Game.Screens.Tutorials;

/// <summary>What happens in a player's first match, one after the other.</summary>
public sealed partial class OnboardingTutorialSteps : DataAsset
{
    [Field] public List<OnboardingTutorialStep> Steps { get; private set; } = [];
}
