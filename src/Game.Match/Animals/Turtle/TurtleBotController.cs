using Game.Match.Bots;
using Game.Match.Health;

namespace Game.Match.Animals;

/// <summary>Plays the turtle. It stays in its shell until the danger is over.</summary>
[Plays(CharacterEnum.Turtle)]
public sealed partial class TurtleBotController : ShelteringBotController
{
    protected override bool IsSheltered => SceneObject.IsImmune;
}
