/*
 * Listens on the server for damage to its owner and answers it with a passive hit on the attacker.
 * OnTookDamage filters by cooldown, origin and distance, then tells the clients to show the
 * effect, delivers the hit and raises OnSkillActivated, through which HardToQuillPrimalInstinct
 * adds its push and speed.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Returns part of the damage to attackers who hit the player from nearby.</summary>
public sealed partial class SpikyTouchController : GameNetworkBehaviour
{
    [Field] private ChangeHealthOrigin[] _ignoredOrigins = [];
    [Field] private float _radius = 3;

    /// <summary>Share of the damage that is returned.</summary>
    [Field] private float _damagePercentage = 0.3f;

    /// <summary>Minimum milliseconds between two returns.</summary>
    [Field] private int _cooldown = 1000;

    [Field] private float _knockBack = 6;

    private int _nextActivationTick;

    /// <summary>Raised on the server when an attacker was hurt.</summary>
    public event Action<SceneObject>? OnSkillActivated;

    public bool IsSkillReady => Tick >= _nextActivationTick;

    protected override void StartServerCallback() => GetComponent<HealthController>()!.OnTookDamage += OnTookDamage;

    [ClientCall] private partial void RpcStartPassiveEffect(uint attacker);

    private void OnRpcStartPassiveEffect(uint attacker)
    {
        // Comes before the attacker is looked up, so the echidna puffs up even if the attacker is
        // not found on this client.
        SceneObject.StartPassive(default);
        var pricked = GameNetworkHelper.GetObjectFromNetIdValue(attacker);
        if (!pricked.Exists())
            return;

        foreach (var shown in pricked.Each<IEffect>())
            shown.StartEffect(EffectType.EchidnaSpikes, 0);
    }

    private void OnTookDamage(int damage, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        // Compares squares to save a root: with the default radius of 3, a squared distance above
        // 9 is too far. A refused hit does not use up the cooldown.
        if (damage == 0 || !IsSkillReady || !attacker.Exists() || !Pricks(attacker, origin)
            || Vector3.DistanceSquared(attacker.Transform.Position, Transform.Position) > _radius * _radius)
            return;

        // Only players are named to the clients; for other attackers 0 is sent.
        RpcStartPassiveEffect(attacker.GetComponent<PlayerController>() is { } player ? player.NetId : 0);
        // Set before the delivery, so that damage coming back to the echidna as a result of it
        // finds the skill not ready and cannot bounce on and on.
        _nextActivationTick = Tick + ToTicks(_cooldown);
        // The returned damage loses its fraction: with a share of 0.3, a hit of 55 returns 16, and
        // one of 3 returns 0 but still carries the knockback.
        HitDelivery.Deliver(attacker, new HitData(
            NetId, -1, (int)(_damagePercentage * damage), _knockBack, (attacker.Transform.Position - Transform.Position).ToDirection(),
            Vector3.Zero, 0, SkillCategory.Passive, SkillSubCategory.None, IsCritical: false, StatusShootArray: null));
        OnSkillActivated?.Invoke(attacker);
    }

    /// <summary>True if the attack was a touch. Poison and music do damage without one.</summary>
    private bool Pricks(SceneObject attacker, ChangeHealthOrigin origin) =>
        !_ignoredOrigins.Contains(origin)
        && origin is not (ChangeHealthOrigin.DamagePoisonSnakePassive or ChangeHealthOrigin.DamagePoisonSnakeActive or ChangeHealthOrigin.DamagePoisonFrogPassive)
        && !(origin is ChangeHealthOrigin.DamageMinion or ChangeHealthOrigin.DamageSpecial && attacker.GetComponent<MusicAuraController>().Exists());
}
