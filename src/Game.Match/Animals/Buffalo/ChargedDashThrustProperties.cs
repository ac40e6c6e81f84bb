using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Values of a charge that ends with a toss.</summary>
/// <param name="Direction">Direction of the charge.</param>
/// <param name="MovementDurationInTicks">Ticks for which the buffalo paws the ground first.</param>
/// <param name="BeforeThrustInTicks">Ticks for which the victim hangs on the horns.</param>
/// <param name="ThrustInTicks">Ticks for which the victim flies.</param>
/// <param name="AfterThrustInTicks">Ticks for which the victim lies on the ground afterwards.</param>
/// <param name="StartTick">Tick for which the player sent the input.</param>
/// <param name="RangeModifier">Length of the charge in world units.</param>
/// <param name="SpeedModifier">Speed in world units per second.</param>
/// <param name="Damage">Damage to each enemy that is touched.</param>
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
    /// <summary>Total ticks for which the victim cannot act.</summary>
    public int TotalThrustInTicks => BeforeThrustInTicks + ThrustInTicks + AfterThrustInTicks;
}
