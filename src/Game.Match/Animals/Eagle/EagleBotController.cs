using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the eagle, who comes down on whomever it has seen.</summary>
[Plays(CharacterEnum.Eagle)]
public sealed partial class EagleBotController : PlayerBotController
{
    /// <summary>From stronger ones it flies away.</summary>
    protected override bool Hunts => GetComponent<FlyDiveController>() is { IsPlaying: true } && CanIWinThisBattle(Memory.Target);

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(float.PositiveInfinity) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 10);
}
