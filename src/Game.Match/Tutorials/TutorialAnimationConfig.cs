namespace Game.Match.Tutorials;

/// <summary>How fast new players are shown things, in seconds.</summary>
public sealed partial class TutorialAnimationConfig : DataAsset
{
    /// <summary>How long players look at a screen before somebody points at something there.</summary>
    [Field] public float DurationToStartAnimatingOverlay { get; private set; } = 0.5f;

    /// <summary>How long players hear at home what they can do before they can do it.</summary>
    [Field] public float DurationOfDialog { get; private set; } = 0.6f;

    /// <summary>How long arrows on the ground take to come and go.</summary>
    [Field] public float DurationToChangeOnboardingMovingArrowOpacity { get; private set; } = 1;
}
