using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the salamander, who lays an egg wherever it is.</summary>
[Plays(CharacterEnum.Salamander)]
public sealed partial class SalamanderBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);
}
