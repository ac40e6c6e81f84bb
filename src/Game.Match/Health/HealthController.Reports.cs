/*
 * Spreads the news of a hit to both sides. For the attacker, OnCauseDamage reports on the server
 * and sends a call by which clients repeat the report to their own copy of the attacker. For the
 * owner, NotifyObservers tells its components and then raises OnTookDamage, once the new health
 * and shield are stored.
 */
using Engine.Network;
using Game.Match.Network;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Health;

public partial class HealthController
{
    /// <summary>Health was lost, or shield: how much health, by whom and with what.</summary>
    public event Action<int, SceneObject?, ChangeHealthOrigin>? OnTookDamage;

    [ClientCall]
    public partial void RpcOnBeingHit(short finalDamage, short rawDamage, short damageWithoutLevelDifference, ChangeHealthOrigin origin, uint attackerId);

    private void OnRpcOnBeingHit(short finalDamage, short rawDamage, short damageWithoutLevelDifference, ChangeHealthOrigin origin, uint attackerId)
    {
        var attacker = GameNetworkHelper.GetObjectFromNetIdValue(attackerId);
        // The server has already reported in OnCauseDamage, so a host that is also a client would
        // otherwise count the hit twice.
        if (!IsServer && attacker.Exists())
            Report(finalDamage, damageWithoutLevelDifference, origin, attacker);
    }

    /// <summary>Lets the attacker know, on all sides, what it did.</summary>
    private void OnCauseDamage(int finalDamage, int rawDamage, int damageWithoutLevelDifference, ChangeHealthOrigin origin, SceneObject? attacker)
    {
        if (!attacker.Exists())
            return;

        Report(Saturate(finalDamage), Saturate(damageWithoutLevelDifference), origin, attacker);
        // Clients find the attacker by its network id, so one without an identity is told on the
        // server only.
        if (attacker.GetComponent<NetworkIdentity>() is { } identity)
            RpcOnBeingHit(Saturate(finalDamage), Saturate(rawDamage), Saturate(damageWithoutLevelDifference), origin, identity.NetId);
    }

    private void Report(short finalDamage, short damageWithoutLevelDifference, ChangeHealthOrigin origin, SceneObject attacker)
    {
        var data = new AttackerCauseDamageData(finalDamage, damageWithoutLevelDifference, origin, SceneObject, this);
        Tell(attacker, data);
        // A bot's parent hears of the hit as well. The flag is set on a copy, so the bot's own
        // report stays unmarked.
        if (attacker.GetComponent<PlayerController>() is { IsBot: true } bot)
            Tell(GameNetworkHelper.GetObjectFromNetIdValue(bot.ParentNetId), data with { IsFromMinion = true });
    }

    private static void Tell(SceneObject? attacker, in AttackerCauseDamageData data)
    {
        foreach (var part in attacker.Each<IAttacker>())
            part.OnCauseDamage(data);
    }

    /// <summary>
    /// Deltas are old minus new: positive for a loss, negative for a gain.
    /// </summary>
    private void NotifyObservers(int deltaHealth, int deltaShield, ChangeHealthOrigin origin, SceneObject? attacker, bool isCritical)
    {
        // Any loss makes it damage, even if the other value rose. When both are 0 this is true,
        // yet neither gain below applies and nobody is told.
        var isGain = deltaHealth < 1 && deltaShield < 1;
        foreach (var observer in SceneObject.Each<IHealth>())
        {
            if (!isGain)
                observer.OnTookDamage(deltaHealth, deltaShield, origin);

            if (isGain && deltaHealth < 0)
                observer.OnHealed(origin);

            if (isGain && deltaShield < 0)
                observer.OnAddedShield();
        }

        if (isGain)
            return;

        if (isCritical)
        {
            foreach (var shown in SceneObject.Each<ICriticalHit>())
                shown.PlayCriticalHitEffect();
        }

        // The health lost is 0 here when the shield took the whole hit.
        OnTookDamage?.Invoke(deltaHealth, attacker, origin);
    }
}
