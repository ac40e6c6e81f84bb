using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

/// <summary>On the server, damages the target.</summary>
public partial class ApplyDamageCallbackNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "damage")] public InputDataPort<int> DamageData { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin DamageOrigin { get; set; }

    [Field] public InputDataPort<bool> IsCritical { get; set; } = new();

    /// <summary>Whether to report only the damage to players in <see cref="BooleanOutPort"/>; other targets are damaged as well.</summary>
    [Field] public bool NotifyOnlyIfPlayer { get; set; }

    [Field(Alias = "wasApplied")] public OutputDataPort<bool> BooleanOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    protected sealed override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        var abilitySystem = origin.AbilitySystemObject;
        if (!abilitySystem.IsServer || !target.HealthController.Exists())
            return;

        var wasApplied = target.HealthController.TakeDamage(
            origin.GetData(DamageData), abilitySystem.SceneObject, DamageOrigin, bypassInvincibility: false, origin.GetData(IsCritical));
        if (target.IsPlayer || !NotifyOnlyIfPlayer)
            origin.SetData(BooleanOutPort, wasApplied);
    }
}

/// <summary>On the server, damages the target, but reports only the damage to players.</summary>
public sealed partial class ApplyDamageOnPlayerCallbackNode : ApplyDamageCallbackNode
{
    public ApplyDamageOnPlayerCallbackNode() => NotifyOnlyIfPlayer = true;
}

/// <summary>On the server, damages enemies, and kills those whose health is below a threshold.</summary>
public sealed partial class AttemptKillOnHealthThresholdCallbackNode : DamageDealtCallbackNode
{
    private const int LethalDamage = 99999;

    /// <summary>Players whose barrel was hit. Their barrel has taken the damage, so they get none themselves.</summary>
    private readonly HashSet<uint> _barrelsInsidePlayerId = [];

    [Field(Alias = "damage")] public InputDataPort<int> DamageData { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin DamageOrigin { get; set; }

    /// <summary>Share of the maximum health, shields included, at or below which the target is killed. From 0 to 1.</summary>
    [Field(Alias = "threshold")] public InputDataPort<float> HealthThreshold { get; set; } = new();

    [Field(Alias = "kill")] public InputDataPort<bool> AttemptInstaKill { get; set; } = new();

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        var abilitySystem = origin.AbilitySystemObject;
        if (!abilitySystem.IsServer || !target.HealthController.Exists())
            return;

        var player = target.PlayerController;
        if (player.Exists() && (AbilitySystemUtils.IsAlly(abilitySystem, player) || _barrelsInsidePlayerId.Contains(player.NetId)))
            return;

        if (target.SceneObject.Exists() && target.SceneObject.GetComponent<BarrelController>() is { } barrel)
            _barrelsInsidePlayerId.Add(barrel.OwnerNetworkId);

        // Players inside a barrel are not killed: the barrel takes the damage.
        var kills = origin.GetData(AttemptInstaKill);
        var damage = origin.GetData(DamageData);
        if (kills && player.Exists() && !AbilitySystemUtils.IsInsideBarrel(player) && target.HealthController.CurrentHealthAndShieldPercent <= origin.GetData(HealthThreshold))
        {
            abilitySystem.Controller!.NotifyEffect(EffectType.InstantKill, 0, shouldStop: false);
            damage = LethalDamage;
        }

        target.HealthController.TakeDamage(damage, abilitySystem.SceneObject, DamageOrigin, bypassInvincibility: false, isCritical: false);
    }
}

/// <summary>
/// Hits the target as a weapon does, so that everything that reacts to hits reacts.
/// A positive force pulls the target closer, a negative one pushes it away.
/// </summary>
public sealed partial class HitCallbackNode : DamageDealtCallbackNode
{
    [Field(Alias = "damage")] public InputDataPort<int> DamageData { get; set; } = new();

    [Field(Alias = "force")] public InputDataPort<float> KnockbackForce { get; set; } = new();

    [Field] public InputDataPort<bool> IsCritical { get; set; } = new();

    [Field(Alias = "category")] public SkillCategory SkillCategory { get; set; }

    [Field(Alias = "subCategory")] public SkillSubCategory SkillSubCategory { get; set; }

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        if (!target.SceneObject.Exists())
            return;

        var abilitySystem = origin.AbilitySystemObject;
        var (damage, force, isCritical) = (origin.GetData(DamageData), origin.GetData(KnockbackForce), origin.GetData(IsCritical));
        var direction = (abilitySystem.Transform.Position - target.HitPointPosition).ToDirection();
        var hit = origin.CreateHit(damage, isCritical, force, direction, target.HitPointPosition) with
        {
            SkillCategory = SkillCategory,
            SkillSubCategory = SkillSubCategory,
            StatusShootArray = abilitySystem.GetComponent<StatusShootProvider>() is { } shots ? shots.GetStatusShootArray() : null,
        };
        if (LayerMask.Of("Player").Contains(target.SceneObject.Layer))
        {
            foreach (var observer in abilitySystem.SceneObject.Each<IHitCategory>())
                observer.OnHitCategory(SkillCategory.Bomb);
        }

        foreach (var receiver in target.SceneObject.Each<IHit>())
            receiver.OnReceiveHit(hit);
    }
}

/// <summary>On the server, tells the player's components that a weapon of this category has hit.</summary>
public sealed partial class NotifyWeaponHitCallbackNode : ConditionalExecutionCallbackNode
{
    [Field] public SkillCategory Category { get; set; }

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (!origin.AbilitySystemObject.IsServer)
            return;

        foreach (var observer in origin.AbilitySystemObject.SceneObject.Each<IHitCategory>())
            observer.OnHitCategory(Category);
    }
}
