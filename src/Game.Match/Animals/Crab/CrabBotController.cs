using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the crab, who fetches its target.</summary>
[Plays(CharacterEnum.Crab)]
public sealed partial class CrabBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
