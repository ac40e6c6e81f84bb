using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the kangaroo. It dashes on long ways and out of danger.</summary>
[Plays(CharacterEnum.Kangaroo)]
public sealed partial class KangarooBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => !Special.IsNeeded && (Special.IsOnTheWay || Hazards.CheckIfInDamageableRange()) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);
}
