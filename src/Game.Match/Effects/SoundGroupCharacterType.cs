namespace Game.Match.Effects;

/// <summary>Groups of animals with the same sounds for steps and movement.</summary>
public enum SoundGroupCharacterType : short
{
    Heavy = 0,
    Light = 1,
    Shark = 2,
}
