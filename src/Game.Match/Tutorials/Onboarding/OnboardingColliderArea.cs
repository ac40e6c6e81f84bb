namespace Game.Match.Tutorials;

/// <summary>A part of the first match's arena into which the player is led; a trigger on the same object is its shape.</summary>
public sealed partial class OnboardingColliderArea : Behaviour
{
    [Field] public string AreaName { get; private set; } = "";
}
