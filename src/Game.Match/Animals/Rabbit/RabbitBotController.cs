using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the rabbit. It hops on longer ways and out of danger.</summary>
[Plays(CharacterEnum.Rabbit)]
public sealed partial class RabbitBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => !Special.IsNeeded && (Special.IsOnTheWay || Hazards.CheckIfInDamageableRange()) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);
}
