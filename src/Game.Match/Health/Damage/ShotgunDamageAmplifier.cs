using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>
/// Lets an attack damage each object only once, even if it hits repeatedly.
/// Only the pellets of a gun's shot all count, with falling shares.
/// </summary>
public sealed class ShotgunDamageAmplifier(IReadOnlyList<float> bulletDamagePercentages) : IDamageAmplifier
{
    /// <summary>The shares of damage that the first, the second and each further pellet of a shot deal.</summary>
    public static readonly IReadOnlyList<float> UsualShares = [0.9f, 0.2f, 0.1f];

    /// <summary>The damage of a single hit between two players with the usual shares. The amplifiers of both apply.</summary>
    public static int GetDamageBetweenPlayers(SkillCategory weapon, int damage) =>
        weapon == SkillCategory.Gun ? ShareOf(ShareOf(damage, UsualShares[0]), UsualShares[0]) : damage;

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData)
    {
        if (hitData.SkillSubCategory == SkillSubCategory.BowArrowRain || hitData.SkillCategory == SkillCategory.Spartan)
            return damage;

        var received = objectWhoReceivedDamage.GetComponent<AttackReceiverController>() is { } receiver
            ? receiver.QuantityOfAttacksReceived(hitData.HitId)
            : 0;
        if (hitData.SkillCategory != SkillCategory.Gun)
            return received > 0 ? 0 : damage;

        return ShareOf(damage, bulletDamagePercentages[Math.Min(received, bulletDamagePercentages.Count - 1)]);
    }

    private static int ShareOf(int damage, float share) => (int)MathF.Ceiling(share * damage);
}
