namespace Game.Match.Tutorials;

/// <summary>An area of the onboarding arena to which the player is led. A trigger on the same object defines its shape.</summary>
public sealed partial class OnboardingColliderArea : Behaviour
{
    [Field] public string AreaName { get; private set; } = "";
}
