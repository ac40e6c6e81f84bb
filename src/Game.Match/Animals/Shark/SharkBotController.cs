/*
 * Strikes from 80 percent of the special's range, so at a range of 10 the target must be within 8
 * and can still move away a little before the bite lands.
 */
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the shark. It bites enemies within reach.</summary>
[Plays(CharacterEnum.Shark)]
public sealed partial class SharkBotController : StrikingBotController
{
    private const float ShareOfRange = 0.8f;

    protected override float Reach => ShareOfRange * Special.Get<float>(NetworkDataType.Range);

    protected override bool CheckUseSpecial() => !Special.IsNeeded && base.CheckUseSpecial();

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
