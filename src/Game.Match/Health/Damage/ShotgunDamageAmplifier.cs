using Game.Match.Animals;
using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>
/// Lets an attack damage each object only once, even if it hits repeatedly.
/// Only the pellets of a gun's shot all count, with falling shares.
/// </summary>
public sealed class ShotgunDamageAmplifier(IReadOnlyList<float> bulletDamagePercentages) : IDamageAmplifier
{
    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData)
    {
        if (hitData.SkillSubCategory == SkillSubCategory.BowArrowRain || hitData.SkillCategory == SkillCategory.Spartan)
            return damage;

        var received = objectWhoReceivedDamage.GetComponent<AttackReceiverController>() is { } receiver
            ? receiver.QuantityOfAttacksReceived(hitData.HitId)
            : 0;
        if (hitData.SkillCategory != SkillCategory.Gun)
            return received > 0 ? 0 : damage;

        return (int)MathF.Ceiling(bulletDamagePercentages[Math.Min(received, bulletDamagePercentages.Count - 1)] * damage);
    }
}
