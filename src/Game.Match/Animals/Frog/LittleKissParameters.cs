using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Values of the frog's tongue.</summary>
/// <param name="Range">Length of the tongue in world units.</param>
/// <param name="TongueSpeed">Speed of the tongue in both directions, in world units per second.</param>
/// <param name="Radius">Radius of the tongue's tip, and distance from the frog at which it starts, in world units.</param>
/// <param name="TravelSpeed">Speed of the leap in world units per second.</param>
/// <param name="DamageRadius">Distance from the tip within which a target is hurt when the frog arrives, in world units.</param>
/// <param name="EndDelayInSeconds">Seconds after the leap until the frog can act again.</param>
/// <param name="Damage">Damage to the victim.</param>
/// <param name="StunInSeconds">Seconds for which the victim is stunned.</param>
/// <param name="Cooldown">Cooldown in milliseconds, counted from the end.</param>
/// <param name="Knockback">Strength of the knockback.</param>
public readonly record struct LittleKissParameters(
    float Range, float TongueSpeed, float Radius, float TravelSpeed, float DamageRadius, float EndDelayInSeconds, int Damage, float StunInSeconds, short Cooldown, byte Knockback)
{
    /// <summary>Seconds until the tongue is fully extended.</summary>
    public float MaxDuration => Range / TongueSpeed;

    public static LittleKissParameters Of(NetworkData skill) => new(
        skill.Get<float>(NetworkDataType.Range),
        skill.Get<float>(NetworkDataType.TongueSpeed),
        skill.Get<float>(NetworkDataType.Radius),
        skill.Get<float>(NetworkDataType.TravelSpeed),
        skill.Get<float>(NetworkDataType.DamageRadius),
        skill.Get<float>(NetworkDataType.EndDelay) / 1000,
        skill.Get<int>(NetworkDataType.Damage),
        skill.Get<short>(NetworkDataType.Stun) / 1000f,
        skill.Get<short>(NetworkDataType.Cooldown),
        skill.Get<byte>(NetworkDataType.Knockback));
}
