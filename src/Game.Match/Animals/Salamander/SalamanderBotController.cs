using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the salamander. It lays an egg whenever it can.</summary>
[Plays(CharacterEnum.Salamander)]
public sealed partial class SalamanderBotController : PlayerBotController
{
    protected override bool CheckUseSpecial() => Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 30);
}
