using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>Brings the hits of an attack that reaches many to those who are hit, and word of them to the attacker.</summary>
public static class HitDelivery
{
    /// <summary>Whoever can dodge does so and is not hit.</summary>
    public static bool Dodges(HitInfo hit)
    {
        var target = hit.HitCollider.SceneObject;
        if (!IsOn(target, GameplayHelper.DodgeMask)
            || target.GetComponent<IDodgeable>() is not { } dodgeable || !dodgeable.CanDodge() || target.GetComponent<IDodge>() is not { } dodge)
            return false;

        dodge.OnDodge();
        return true;
    }

    /// <param name="hit">What was reached.</param>
    /// <param name="data">What it suffers.</param>
    /// <param name="attacker">Who hears of it; none when he has left.</param>
    /// <param name="weapon">The kind of weapon that he is told of.</param>
    /// <returns>It was a player.</returns>
    public static bool Deliver(HitInfo hit, HitData data, SceneObject? attacker, SkillCategory weapon)
    {
        var target = hit.HitCollider.SceneObject;
        var isPlayer = IsOn(target, GameplayHelper.PlayerDamageMask);
        if (isPlayer && attacker.Exists())
        {
            foreach (var observer in attacker.GetComponents<IHitCategory>())
                observer.OnHitCategory(weapon);
        }

        Deliver(target, data);
        return isPlayer;
    }

    /// <summary>Brings a hit that is not a weapon's.</summary>
    public static void Deliver(SceneObject target, HitData data)
    {
        foreach (var receiver in target.GetComponents<IHit>())
            receiver.OnReceiveHit(data);
    }

    private static bool IsOn(SceneObject target, int mask) => (1 << target.Layer & mask) != 0;
}
