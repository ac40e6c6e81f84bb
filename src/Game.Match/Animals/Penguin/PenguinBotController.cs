using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the penguin. It slides whenever it can.</summary>
[Plays(CharacterEnum.Penguin)]
public sealed partial class PenguinBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);
}
