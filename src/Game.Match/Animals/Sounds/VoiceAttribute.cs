namespace Game.Match.Animals;

/// <summary>Says which character a class lets sound in its own way.</summary>
/// <param name="character">Its key, such as "lion".</param>
public sealed class VoiceAttribute(string character) : ClassAttribute<CharacterSoundController, string>(character);
