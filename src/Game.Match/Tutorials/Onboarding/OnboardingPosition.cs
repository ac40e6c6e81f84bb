namespace Game.Match.Tutorials;

/// <summary>Marks a position and a direction in the arena of the onboarding match.</summary>
public sealed partial class OnboardingPosition : Behaviour
{
    [Field] public Type PositionType { get; private set; }

    /// <summary>The uses of a position.</summary>
    public enum Type
    {
        Player = 0,
        Guard = 1,
        Weapon = 2,

        /// <summary>The strong opponent at the end.</summary>
        Lion = 3,
        Camera = 4,
    }
}
