using Engine.Physics;
using Game.Match.Bots;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Plays the gorilla. It leaps at its target, even over other players.</summary>
[Plays(CharacterEnum.Gorilla)]
public sealed partial class GorillaBotController : StrikingBotController
{
    private const float CloseCombatDistance = 2;

    /// <summary>Share of its range within which the gorilla hardly ever misses.</summary>
    private const float SureHitShare = 0.6f;

    private readonly Collider[] _around = new Collider[8];

    protected override float Reach => Leap + Fists;

    private float Leap => Special.Get<float>(NetworkDataType.Speed) * Special.Get<short>(NetworkDataType.Duration) / 1000;

    private float Fists => SureHitShare * Special.Get<float>(NetworkDataType.Radius);

    protected override bool CheckUseSpecial() =>
        base.CheckUseSpecial() && !Special.IsTargetWithin(CloseCombatDistance) && ((!Special.IsTargetWithin(Leap - Fists) && CanIWinThisBattle(Memory.Target)) || IsPressed());

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 30);

    /// <summary>True if an enemy is right beside the gorilla.</summary>
    private bool IsPressed() => Sight.FindOpponents(Transform.Position, CloseCombatDistance, _around) > 0;
}
