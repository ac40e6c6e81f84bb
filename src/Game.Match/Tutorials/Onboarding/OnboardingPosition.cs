namespace Game.Match.Tutorials;

/// <summary>Marks a place in the arena of the first match, and which way somebody looks there.</summary>
public sealed partial class OnboardingPosition : Behaviour
{
    [Field] public Type PositionType { get; private set; }

    /// <summary>Who or what comes to a place.</summary>
    public enum Type
    {
        Player = 0,
        Guard = 1,
        Weapon = 2,

        /// <summary>The strong animal at the end.</summary>
        Lion = 3,
        Camera = 4,
    }
}
