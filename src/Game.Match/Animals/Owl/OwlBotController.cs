using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the owl, who strikes its target from the air.</summary>
[Plays(CharacterEnum.Owl)]
public sealed partial class OwlBotController : PlayerBotController
{
    private const float Swoop = 7;

    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(Swoop) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);
}
