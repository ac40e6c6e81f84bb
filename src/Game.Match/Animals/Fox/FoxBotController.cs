using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the fox.</summary>
[Plays(CharacterEnum.Fox)]
public sealed partial class FoxBotController : PlayerBotController;
