using System.Numerics;

namespace Game.Match.Animals;

/// <summary>One strike of a snake.</summary>
/// <param name="Direction">Where to.</param>
/// <param name="StartTick">The tick that the player meant.</param>
/// <param name="Range">How far.</param>
/// <param name="MinRange">The shortest strike, which is at its end at once.</param>
/// <param name="MaxRange">The longest strike.</param>
/// <param name="Radius">The size of the head.</param>
/// <param name="Damage">What the bitten suffers.</param>
/// <param name="DurationInMilliseconds">How long the longest strike takes.</param>
/// <param name="PoisonDamage">What the bitten suffers each second afterwards.</param>
/// <param name="PoisonDurationInSeconds">For how long.</param>
/// <param name="Knockback">How hard the bite pushes.</param>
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
    /// <summary>How much of the longest strike this one is.</summary>
    public float Share => MaxRange > MinRange ? (Range - MinRange) / (MaxRange - MinRange) : 1;
}
