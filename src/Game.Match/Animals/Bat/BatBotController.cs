using Game.Match.Bots;

namespace Game.Match.Animals;

/// <summary>Plays the bat. It flies as often as possible.</summary>
[Plays(CharacterEnum.Bat)]
public sealed partial class BatBotController : PlayerBotController
{
    /// <summary>The bat bites the first enemy within reach, and a shot would end the flight.</summary>
    protected override bool Hunts => IsFlying;

    protected override bool HoldsFire => IsFlying;

    private bool IsFlying => GetComponent<LowFlightController>() is { } flight && flight.InUse();

    protected override bool CheckUseSpecial() => Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.Ahead, ticksWithoutAim: 0);
}
