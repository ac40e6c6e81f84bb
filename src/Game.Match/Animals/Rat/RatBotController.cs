using System.Numerics;
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the rat. It sends its minions to attack targets within reach.</summary>
[Plays(CharacterEnum.Rat)]
public sealed partial class RatBotController : StrikingBotController
{
    private const float ShareOfRange = 0.8f;

    protected override float Reach => ShareOfRange * Special.Get<float>(NetworkDataType.Range);

    /// <summary>The rat itself stays away from its target, since only its minions attack.</summary>
    protected override bool Hunts => false;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30, push: MathF.Min(1, Special.ToTarget.Length() / Special.Get<float>(NetworkDataType.Range)));
}
