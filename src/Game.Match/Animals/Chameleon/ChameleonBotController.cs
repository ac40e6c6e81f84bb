using Game.Match.Bots;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Plays the chameleon, who disappears as soon as it has found somebody.</summary>
[Plays(CharacterEnum.Chameleon)]
public sealed partial class ChameleonBotController : PlayerBotController
{
    /// <summary>From here it does not miss.</summary>
    private const float Ambush = 5;

    /// <summary>The last moment unseen.</summary>
    private const int TicksToStrike = 20;

    protected override bool Hunts => IsSneaking && IsBold;

    /// <summary>The first shot gives it away.</summary>
    protected override bool HoldsFire => IsSneaking && IsBold;

    private bool IsSneaking => GetComponent<InvisibilityController>() is { RemainingTicks: > TicksToStrike } && !Special.IsTargetWithin(Ambush);

    protected override bool CheckUseSpecial() => Memory.Target.Exists() && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}
