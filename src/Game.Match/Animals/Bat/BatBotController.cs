using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the bat, who flies as often as it can.</summary>
[Plays(CharacterEnum.Bat)]
public sealed partial class BatBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 0);
}
