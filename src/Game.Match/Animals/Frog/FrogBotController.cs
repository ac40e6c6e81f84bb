using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the frog, who leaps onto its target.</summary>
[Plays(CharacterEnum.Frog)]
public sealed partial class FrogBotController : PlayerBotController
{
    private const float Leap = 6;

    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(Leap) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
