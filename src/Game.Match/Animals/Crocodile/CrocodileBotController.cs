using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the crocodile.</summary>
[Plays(CharacterEnum.Crocodile)]
public sealed partial class CrocodileBotController : PlayerBotController;
