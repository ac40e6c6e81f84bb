using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Benchmarks.Match;

/// <summary>Fights on the ground, where it deals more damage, and flies over long distances and away from stronger enemies.</summary>
[PlaysToMeasure(CharacterEnum.Ladybug)]
internal sealed partial class LadybugMind : PlayerBotController
{
    private const float FightDistance = 11;

    private bool Flies => GetComponent<AbilitySystem>()!.IsActive(Special.Get<int>(NetworkDataType.AbilityGraphId));

    private bool WantsToFly => Special.IsTargetWithin(FightDistance) ? !CanIWinThisBattle(Memory.Target) : Special.IsOnTheWay;

    protected override bool CheckUseSpecial() => Special.IsReady && Flies != WantsToFly && (!Flies || Special.IsTargetWithin(FightDistance));

    protected override void UseSpecial() => Special.Press(Transform.Forward.ToVector2(), ticksWithoutAim: 0);
}
