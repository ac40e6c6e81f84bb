/*
 * Holds the special back until Special.IsNeeded is false, the base check passes and
 * CanIWinThisBattle accepts the remembered target, tested in that order.
 */
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the crab. It pulls its target closer.</summary>
[Plays(CharacterEnum.Crab)]
public sealed partial class CrabBotController : StrikingBotController
{
    protected override float Reach => Special.Get<float>(NetworkDataType.Range);

    protected override bool CheckUseSpecial() => !Special.IsNeeded && base.CheckUseSpecial() && CanIWinThisBattle(Memory.Target);

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
