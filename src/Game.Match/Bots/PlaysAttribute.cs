using Game.Match.Animals;

namespace Game.Match.Bots;

/// <summary>Names the animal that a bot controller can play.</summary>
public sealed class PlaysAttribute(CharacterEnum animal) : ClassAttribute<PlayerBotController, CharacterEnum>(animal);
