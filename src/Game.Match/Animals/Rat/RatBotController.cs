using System.Numerics;
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the rat, who sends its rats to whoever is near enough.</summary>
[Plays(CharacterEnum.Rat)]
public sealed partial class RatBotController : PlayerBotController
{
    private const float ShareOfRange = 0.8f;

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(ShareOfRange * Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30, push: MathF.Min(1, Special.ToTarget.Length() / Special.Get(NetworkDataType.Range)));
}
