/*
 * Gives StrikingBotController a reach of 0.8 times the special's range, so a range of 10 yields 8,
 * and presses the special towards the target.
 */
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the buffalo. It charges at enemies within reach.</summary>
[Plays(CharacterEnum.Buffalo)]
public sealed partial class BuffaloBotController : StrikingBotController
{
    private const float ShareOfRange = 0.8f;

    protected override float Reach => ShareOfRange * Special.Get<float>(NetworkDataType.Range);

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}
