using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

/// <summary>On the server, hurts the target.</summary>
public partial class ApplyDamageCallbackNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "damage")] public InputDataPort<int> DamageData { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin DamageOrigin { get; set; }

    [Field] public InputDataPort<bool> IsCritical { get; set; } = new();

    /// <summary>What is no player is hurt without word of it.</summary>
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

/// <summary>On the server, hurts the target, and tells only of players.</summary>
public sealed partial class ApplyDamageOnPlayerCallbackNode : ApplyDamageCallbackNode
{
    public ApplyDamageOnPlayerCallbackNode() => NotifyOnlyIfPlayer = true;
}

/// <summary>On the server, hurts enemies, and kills those who are weak already.</summary>
public sealed partial class AttemptKillOnHealthThresholdCallbackNode : DamageDealtCallbackNode
{
    private const int Deadly = 99999;

    /// <summary>Whose barrel has taken the blow is spared himself.</summary>
    private readonly HashSet<uint> _barrelsInsidePlayerId = [];

    [Field(Alias = "damage")] public InputDataPort<int> DamageData { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin DamageOrigin { get; set; }

    /// <summary>The share of the most health, shields included, up to which somebody is weak.</summary>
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

        // A player in a barrel needs no care: the barrel takes the blow for him.
        var kills = origin.GetData(AttemptInstaKill);
        var damage = origin.GetData(DamageData);
        if (kills && player.Exists() && !AbilitySystemUtils.IsInsideBarrel(player) && target.HealthController.CurrentHealthAndShieldPercent <= origin.GetData(HealthThreshold))
        {
            abilitySystem.Controller!.NotifyEffect(EffectType.InstantKill, 0, shouldStop: false);
            damage = Deadly;
        }

        target.HealthController.TakeDamage(damage, abilitySystem.SceneObject, DamageOrigin, bypassInvincibility: false, isCritical: false);
    }
}

/// <summary>Hits the target like a weapon does, with all that reacts to hits. The force draws the target near; a negative one pushes.</summary>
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

/// <summary>On the server, lets the player's parts know that a weapon of this category has hit.</summary>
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
