namespace Game.Match.Visibility;

/// <summary>Why a hidden character is seen all the same.</summary>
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
