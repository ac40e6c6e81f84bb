/*
 * Raises damage when this player hits a target that has the configured status, then tells clients
 * to start the passive effects found on this object.
 */
using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Makes the player's hits critical on targets with the stinky status.</summary>
public sealed partial class StinkyDamageUpController : GameNetworkBehaviour, IDamageAmplifier
{
    [Field] private float _criticalDamageMultiplier = 1.5f;
    [Field] private StatusBehaviour _stinkyStatusBehaviour = null!;

    /// <summary>
    /// Damage from other attackers or to targets without the status is returned unchanged.
    /// Otherwise the caller's hit data is replaced through the reference, and the product is cut to
    /// a whole number: 25 becomes 37.
    /// </summary>
    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData)
    {
        if (hitData.AttackerId != NetId || objectWhoReceivedDamage.GetComponent<StatusSystem>() is not { } statuses
            || !statuses.HasBehaviourActive(_stinkyStatusBehaviour.BehaviourKey))
            return damage;

        RpcStartPassive();
        hitData = hitData with { IsCritical = true };
        return (int)(_criticalDamageMultiplier * damage);
    }

    [ClientCall] private partial void RpcStartPassive();

    private void OnRpcStartPassive()
    {
        foreach (var shown in SceneObject.Each<IPassiveSkill>())
            shown.OnStartPassiveSkillEffect();
    }
}
