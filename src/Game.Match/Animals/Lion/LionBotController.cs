using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the lion, who roars at whoever is near.</summary>
[Plays(CharacterEnum.Lion)]
public sealed partial class LionBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => Special.IsTargetWithin(0.8f * Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}
