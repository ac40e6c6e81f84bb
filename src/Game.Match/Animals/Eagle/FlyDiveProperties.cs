using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Values of the eagle's flight.</summary>
/// <param name="Damage">Damage of the landing.</param>
/// <param name="Speed">Maximum additional speed in world units per second.</param>
/// <param name="Duration">Seconds from the start to the landing.</param>
/// <param name="Radius">Radius of the landing in world units.</param>
/// <param name="Knockback">Strength of the landing's knockback.</param>
public readonly record struct FlyDiveProperties(short Damage, float Speed, float Duration, float Radius, byte Knockback)
{
    public int DurationTicks => GameCore.ToTicksFromSeconds(Duration);

    public static FlyDiveProperties Of(NetworkData skill) => new(
        skill.Get<short>(NetworkDataType.Damage),
        skill.Get<float>(NetworkDataType.MoveSpeed),
        skill.Get<float>(NetworkDataType.Duration),
        skill.Get<float>(NetworkDataType.Radius),
        skill.Get<byte>(NetworkDataType.Knockback));
}
