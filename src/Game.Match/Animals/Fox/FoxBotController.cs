using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the fox. It dashes on long ways and out of danger.</summary>
[Plays(CharacterEnum.Fox)]
public sealed partial class FoxBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsReady && (Special.IsOnTheWay || Hazards.CheckIfInDamageableRange());

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);
}
