namespace Game.Match.Effects;

/// <summary>The kinds of characters whose steps and bodies sound alike.</summary>
public enum SoundGroupCharacterType : short
{
    Heavy = 0,
    Light = 1,
    Shark = 2,
}
