using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the eagle. It lands on enemies that it has seen.</summary>
[Plays(CharacterEnum.Eagle)]
public sealed partial class EagleBotController : PlayerBotController
{
    /// <summary>True during a flight towards an enemy whom it can beat. It flies away from stronger ones.</summary>
    protected override bool Hunts => GetComponent<FlyDiveController>() is { IsPlaying: true } && CanIWinThisBattle(Memory.Target);

    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(float.PositiveInfinity) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 10);
}
