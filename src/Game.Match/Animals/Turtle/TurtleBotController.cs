using Game.Match.Bots;
using Game.Match.Health;

namespace Game.Match.Animals;

/// <summary>Plays the turtle, who waits in its shell until the coast is clear.</summary>
[Plays(CharacterEnum.Turtle)]
public sealed partial class TurtleBotController : ShelteringBotController
{
    protected override bool IsSheltered => SceneObject.IsImmune;
}
