using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the penguin.</summary>
[Plays(CharacterEnum.Penguin)]
public sealed partial class PenguinBotController : PlayerBotController;
