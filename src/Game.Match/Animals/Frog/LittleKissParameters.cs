using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>The numbers of the frog's tongue.</summary>
/// <param name="Range">How far it reaches.</param>
/// <param name="TongueSpeed">Units per second, out and back.</param>
/// <param name="Radius">The size of its tip, which starts so far ahead of the frog.</param>
/// <param name="TravelSpeed">Units per second of the leap.</param>
/// <param name="DamageRadius">Who is no farther from the tip when the frog arrives is hurt.</param>
/// <param name="EndDelayInSeconds">The frog collects itself for so long.</param>
/// <param name="Damage">What the victim suffers.</param>
/// <param name="StunInSeconds">He is held for so long.</param>
/// <param name="Cooldown">Milliseconds, from the end on.</param>
/// <param name="Knockback">How hard the victim is pushed.</param>
public readonly record struct LittleKissParameters(
    float Range, float TongueSpeed, float Radius, float TravelSpeed, float DamageRadius, float EndDelayInSeconds, int Damage, float StunInSeconds, short Cooldown, byte Knockback)
{
    /// <summary>Seconds until the tongue is all out.</summary>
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
