using System.Numerics;

namespace Game.Match.Animals;

/// <summary>A charge that ends with a toss over the head.</summary>
/// <param name="Direction">Where to.</param>
/// <param name="MovementDurationInTicks">How long the buffalo paws the ground before.</param>
/// <param name="BeforeThrustInTicks">How long its victim hangs on the horns.</param>
/// <param name="ThrustInTicks">How long the victim flies.</param>
/// <param name="AfterThrustInTicks">How long it then lies there.</param>
/// <param name="StartTick">The tick that the player meant.</param>
/// <param name="RangeModifier">How far the charge goes.</param>
/// <param name="SpeedModifier">Its units per second.</param>
/// <param name="Damage">What whoever is touched suffers.</param>
public readonly record struct ChargedDashThrustProperties(
    Vector3 Direction,
    int MovementDurationInTicks,
    int BeforeThrustInTicks,
    int ThrustInTicks,
    int AfterThrustInTicks,
    int StartTick,
    float RangeModifier,
    float SpeedModifier,
    int Damage)
{
    /// <summary>How long the victim is helpless.</summary>
    public int TotalThrustInTicks => BeforeThrustInTicks + ThrustInTicks + AfterThrustInTicks;
}
