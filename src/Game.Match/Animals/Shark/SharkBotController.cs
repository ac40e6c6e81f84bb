using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the shark, who bites whoever is near.</summary>
[Plays(CharacterEnum.Shark)]
public sealed partial class SharkBotController : PlayerBotController
{
    private const float ShareOfRange = 0.8f;

    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(ShareOfRange * Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
