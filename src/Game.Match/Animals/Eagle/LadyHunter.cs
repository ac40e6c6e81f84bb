/*
 * Leaves damage unchanged unless this object dealt the hit and the shot has covered at least the
 * critical share of its range; otherwise raises it and flags the caller's hit data as critical.
 */
using Engine.Network;
using Game.Match.Health;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Makes long-range hits critical.</summary>
public sealed partial class LadyHunter : Behaviour, IDamageAmplifier, ICriticalRange
{
    /// <summary>Share of its range from which on a shot is critical.</summary>
    [Field] public float CriticalRangePercentage { get; private set; } = 0.8f;

    [Field] private float _criticalDamageMultiplier = 1.2f;

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData)
    {
        if (hitData.AttackerId != GetComponent<NetworkIdentity>()!.NetId || hitData.TravelledDistancePercentage < CriticalRangePercentage)
            return damage;

        hitData = hitData with { IsCritical = true };
        // The cast drops the fraction: with 1.2, 99 becomes 118.
        return (int)(_criticalDamageMultiplier * damage);
    }
}
