namespace Game.Match.Visibility;

/// <summary>The special senses by which a hidden character is seen.</summary>
public enum VisibilitySpecial
{
    None = 0,
    Generic = 1,
    Eagle = 2,
    Shark = 3,
    Giraffe = 4,
    Flamingo = 5,
    Hippo = 6,
    K = 7,
}
