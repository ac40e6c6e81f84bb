namespace Game.Match.Animals;

/// <summary>Marks the class that plays the sounds of a certain animal.</summary>
/// <param name="character">Key of the animal, such as "lion".</param>
public sealed class VoiceAttribute(string character) : ClassAttribute<CharacterSoundController, string>(character);
