using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>The numbers of a fly dive.</summary>
/// <param name="Damage">Of the landing.</param>
/// <param name="Speed">The most units per second that the flight adds.</param>
/// <param name="Duration">Seconds from the start to the landing.</param>
/// <param name="Radius">How far the landing reaches.</param>
/// <param name="Knockback">How hard it pushes.</param>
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
