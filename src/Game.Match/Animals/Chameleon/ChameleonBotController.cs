using Game.Match.Bots;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Plays the chameleon. It becomes invisible as soon as it has a target.</summary>
[Plays(CharacterEnum.Chameleon)]
public sealed partial class ChameleonBotController : PlayerBotController
{
    /// <summary>Distance from which it attacks, in world units.</summary>
    private const float AmbushDistance = 5;

    /// <summary>It attacks when this many ticks of invisibility are left.</summary>
    private const int TicksToStrike = 20;

    protected override bool Hunts => IsSneaking && IsBold;

    /// <summary>The first shot ends the invisibility.</summary>
    protected override bool HoldsFire => IsSneaking && IsBold;

    private bool IsSneaking => GetComponent<InvisibilityController>() is { RemainingTicks: > TicksToStrike } && !Special.IsTargetWithin(AmbushDistance);

    protected override bool CheckUseSpecial() => Memory.Target.Exists() && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}
