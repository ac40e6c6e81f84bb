namespace Game.Match.Animals;

/// <summary>What a skin can change besides the animal's look. The names are parts of text keys.</summary>
public enum SkinBenefit
{
    Effects,
    Sounds,
    Emotes,
    Animations,
}
