using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Values of one strike of the snake.</summary>
/// <param name="Direction">Direction of the strike.</param>
/// <param name="StartTick">Tick for which the player sent the input.</param>
/// <param name="Range">Length of this strike, in world units.</param>
/// <param name="MinRange">Length of the shortest strike, which ends at once.</param>
/// <param name="MaxRange">Length of the longest strike.</param>
/// <param name="Radius">Radius of the head.</param>
/// <param name="Damage">Damage of the bite.</param>
/// <param name="DurationInMilliseconds">Duration of the longest strike.</param>
/// <param name="PoisonDamage">Damage of the poison per second.</param>
/// <param name="PoisonDurationInSeconds">Duration of the poison.</param>
/// <param name="Knockback">Strength with which the bite pushes the victim.</param>
public readonly record struct PounceProperties(
    Vector3 Direction,
    int StartTick,
    float Range,
    float MinRange,
    float MaxRange,
    float Radius,
    int Damage,
    int DurationInMilliseconds,
    int PoisonDamage,
    int PoisonDurationInSeconds,
    float Knockback)
{
    /// <summary>Length of this strike between the shortest and the longest, from 0 to 1.</summary>
    public float Share => MaxRange > MinRange ? (Range - MinRange) / (MaxRange - MinRange) : 1;
}
