namespace Game.Match.Tutorials;

/// <summary>Durations of the tutorial's animations in seconds.</summary>
public sealed partial class TutorialAnimationConfig : DataAsset
{
    /// <summary>Seconds between opening a screen and the first pointer to something on it.</summary>
    [Field] public float DurationToStartAnimatingOverlay { get; private set; } = 0.5f;

    /// <summary>Seconds for which a dialog on the home screen is shown before the player can act.</summary>
    [Field] public float DurationOfDialog { get; private set; } = 0.6f;

    /// <summary>Seconds in which arrows on the ground appear and disappear.</summary>
    [Field] public float DurationToChangeOnboardingMovingArrowOpacity { get; private set; } = 1;
}
