/*
 * Presses the special straight at the target once it is ready and the target is within 80 percent
 * of its range, for example 8 of 10 units.
 */
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the elephant, who draws its target near.</summary>
[Plays(CharacterEnum.Elephant)]
public sealed partial class ElephantBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => Special.IsTargetWithin(0.8f * Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}
