namespace Game.Match.Visibility;

/// <summary>The types of hiding places and of special sight.</summary>
public enum VisibilityType
{
    None = 0,
    Grass = 1,
    House = 2,
    InvisibilitySpecial = 3,
    Barrel = 4,
    GiraffeSpecial = 5,
    EagleSpecial = 6,
    FlamingoSpecial = 7,
    EcholocationSpecial = 8,
    HippoSpecial = 9,
}
