using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the lion.</summary>
[Plays(CharacterEnum.Lion)]
public sealed partial class LionBotController : PlayerBotController;
