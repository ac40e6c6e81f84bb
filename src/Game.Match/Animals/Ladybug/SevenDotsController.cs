/*
 * Adjusts the damage that this animal deals to players and counts those hits. AmplifyDamage picks
 * the multiplier, advances the counter and sends it to clients, where the handlers fill a charge
 * bar and start the effect of a critical hit.
 */
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Makes every seventh hit of the player critical, and all hits stronger while the ladybug is on the ground.</summary>
public sealed partial class SevenDotsController : GameNetworkBehaviour, IDamageAmplifier
{
    [Field] private int _hitsToCritical = 7;
    [Field] private float _criticalDamageMultiplier = 2;
    [Field] private float _groundDamageMultiplier = 1.15f;

    /// <summary>Ability graph that runs while the ladybug flies.</summary>
    [Field] private AbilityGraphItem _flight = null!;

    private AbilitySystem _abilities = null!;
    private int _hits;

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData)
    {
        // Damage by others, or to anything but a player, passes unchanged and does not advance the
        // counter.
        if (hitData.AttackerId != NetId || !objectWhoReceivedDamage.GetComponent<PlayerController>().Exists())
            return damage;

        var multiplier = _abilities.IsActive(_flight) ? 1 : _groundDamageMultiplier;
        // With 7, the counter runs from 1 to 6 and wraps to 0 on the seventh hit, which is the
        // critical one.
        _hits = (_hits + 1) % _hitsToCritical;
        RpcShowHits((byte)_hits);
        // The cast drops the fraction: 10 damage on the ground gives 11.5 and so 11.
        if (_hits > 0)
            return (int)(multiplier * damage);

        RpcShowCritical();
        hitData = hitData with { IsCritical = true };
        return (int)(multiplier * _criticalDamageMultiplier * damage);
    }

    protected override void AwakeCallback() => _abilities = GetComponent<AbilitySystem>()!;

    [ClientCall(LastsUntil = nameof(RpcShowHits))] private partial void RpcShowHits(byte hits);

    [ClientCall] private partial void RpcShowCritical();

    private void OnRpcShowHits(byte hits)
    {
        // Six hits fill the bar, 3 of 6 give 0.5, and the critical hit empties it.
        foreach (var bar in SceneObject.Each<IPlayerSkillCooldown>())
            bar.SetCooldownBarPercentage(hits / (_hitsToCritical - 1f));
    }

    private void OnRpcShowCritical()
    {
        foreach (var shown in SceneObject.Each<IPassiveSkill>())
            shown.OnStartPassiveSkillEffect();
    }
}
