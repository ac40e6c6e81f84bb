/*
 * Heads for a bush when it is hurt and has no target, and presses the special at a target within
 * 80 % of its range, but only while it stands on safe ground itself.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Skills;

namespace Benchmarks.Match;

/// <summary>Climbs its pole to shoot at an enemy within reach, and eats leaves when it is hurt.</summary>
[PlaysToMeasure(CharacterEnum.Koala)]
internal sealed partial class KoalaMind : PlayerBotController
{
    private const float ShareOfRange = 0.8f;
    private const float Hungry = 0.6f;
    private const float WayToLunch = 24;

    /// <summary>
    /// Without a bush in the searched distance, the base class chooses the way.
    /// </summary>
    public override (Vector3 Center, float Radius) GetRandomClosestPoint() =>
        Health.CurrentHealthPercent < Hungry && !Memory.Target.Exists() && Sight.FindBush(WayToLunch) is { } bush ? (bush, 1) : base.GetRandomClosestPoint();

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(ShareOfRange * Special.Get<float>(NetworkDataType.Range)) && IsOnSafeArea() && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 0);
}
