/*
 * Presses the special towards the target only within 90 percent of its range, so with a range of
 * 10 the target must be within 9.
 */
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the frog, who leaps onto its target.</summary>
[Plays(CharacterEnum.Frog)]
public sealed partial class FrogBotController : PlayerBotController
{
    private const float SureReach = 0.9f;

    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(SureReach * Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
