using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the crocodile, who lunges at its target and bites.</summary>
[Plays(CharacterEnum.Crocodile)]
public sealed partial class CrocodileBotController : PlayerBotController
{
    private const float Lunge = 1.5f;

    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(Lunge + Special.Get(NetworkDataType.Range)) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
