/*
 * Chooses between two uses of the special by whether the trunk is full, which is looked up anew
 * each time. A trunk that is not full shortens the reach and is pressed plainly towards the
 * target; a full one gets the whole range and the measured push of LandingMind. Without a target,
 * a trunk that is not full makes the bot walk to the nearest safe water and stand still in front
 * of it.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Benchmarks.Match;

/// <summary>Pulls enemies close with an empty trunk, splashes them with a full one, and fills it whenever it is at water in safety.</summary>
[PlaysToMeasure(CharacterEnum.Elephant)]
internal sealed partial class ElephantMind : LandingMind
{
    [Dependency] private static partial GameCore Core { get; }

    private const float TrunkLength = 2;
    private const float WayToWater = 16;
    private const float Precision = 3;

    /// <summary>The share of the pull's range at which it still catches a walking enemy.</summary>
    private const float SureShareOfRange = 0.7f;

    public override bool CanMove => !IsDrinking && base.CanMove;

    protected override float Reach => IsFull ? Special.Get<float>(NetworkDataType.Range) : SureShareOfRange * Special.Get<float>(NetworkDataType.Range);

    /// <summary>
    /// Also false if there is no controller.
    /// </summary>
    private bool IsFull => GetComponent<WaterGunController>() is { IsFull: true };

    /// <summary>
    /// Needs dry ground below and water two units ahead, so the bot stops on the bank rather than
    /// in the water.
    /// </summary>
    private bool IsDrinking => !IsFull && !Memory.Target.Exists() && IsOnSafeArea() && !IsWater(Transform.Position) && IsWater(Transform.Position + Transform.Forward * TrunkLength);

    public override (Vector3 Center, float Radius) GetRandomClosestPoint() =>
        !IsFull && !Memory.Target.Exists() && FindWater() is { } water && IsOnSafeArea(water) ? (water, 1) : base.GetRandomClosestPoint();

    protected override void UseSpecial()
    {
        if (IsFull)
            base.UseSpecial();
        else
            Special.Press(Special.ToTarget, ticksWithoutAim: 10);
    }

    private static bool IsWater(Vector3 place) => Core.BiomeManager.GetBiome(place).Type.IsWater();

    private Vector3? FindWater()
    {
        Vector3? nearest = null;
        foreach (var (type, place) in Core.BiomeManager.GetBiomes(Transform.Position, WayToWater, WayToWater, Precision))
        {
            if (type.IsWater() && (nearest is not { } best || Vector3.DistanceSquared(place, Transform.Position) < Vector3.DistanceSquared(best, Transform.Position)))
                nearest = place;
        }

        // Null if no water was found, and the bot then roams as its base class does.
        return nearest;
    }
}
