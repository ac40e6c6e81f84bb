using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Health;

/// <summary>Delivers the hits of attacks that only the server follows, and notifies the attacker.</summary>
public static class HitDelivery
{
    /// <summary>Whether a target dodges the hit. If it does, the target is notified.</summary>
    public static bool Dodges(HitInfo hit)
    {
        var target = hit.HitCollider.SceneObject;
        if (!IsOn(target, GameplayHelper.DodgeMask)
            || target.GetComponent<IDodgeable>() is not { } dodgeable || !dodgeable.CanDodge() || target.GetComponent<IDodge>() is not { } dodge)
            return false;

        dodge.OnDodge();
        return true;
    }

    /// <param name="hit">The target and the point of impact.</param>
    /// <param name="data">The damage and its details.</param>
    /// <param name="attacker">The attacker to notify; null when it has left the match.</param>
    /// <param name="weapon">The kind of weapon that the attacker is notified of.</param>
    /// <returns>Whether the target is a player.</returns>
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

    /// <summary>Delivers a hit without notifying an attacker.</summary>
    public static void Deliver(SceneObject target, HitData data)
    {
        // The server also shows the hit to a client that has predicted the attack.
        var clients = target.GetComponent<HitClientDelegateController>();
        if (clients is { IsServer: false })
            return;

        foreach (var receiver in target.GetComponents<IHit>())
            receiver.OnReceiveHit(data);

        if (clients.Exists())
            clients.Show(data);
    }

    private static bool IsOn(SceneObject target, int mask) => (1 << target.Layer & mask) != 0;
}
