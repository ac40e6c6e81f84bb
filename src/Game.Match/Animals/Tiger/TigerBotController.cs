using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the tiger. It uses its boost on longer ways and out of danger.</summary>
[Plays(CharacterEnum.Tiger)]
public sealed partial class TigerBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => !Special.IsNeeded && (Special.IsOnTheWay || Hazards.CheckIfInDamageableRange()) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);
}
