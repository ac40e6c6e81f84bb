using Game.Match.Animals;

namespace Game.Match.Bots;

/// <summary>Says which animal a bot can play.</summary>
public sealed class PlaysAttribute(CharacterEnum animal) : ClassAttribute<PlayerBotController, CharacterEnum>(animal);
