using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Fires a weapon: spends its use, gives its player away and tells who follows its shots.</summary>
public abstract class ShootGameInputSystem : SkillUseGameInputSystem<ShootGameInput>
{
    private const int MostShotsPerSecond = 5;

    private bool _calledOnPlayerShoot;

    /// <summary>Tells the attacks of one side apart.</summary>
    public int ProjectileId { get; private set; }

    protected ShootGameInput Shoot => Input;
    protected SkillProfile? Skill => Inventory.GetSkillInSlot(Input.SlotType);

    /// <summary>Where the shot goes once everything has had its say.</summary>
    protected Vector2 ShootDir { get; set; }

    /// <summary>A burst that has begun goes on.</summary>
    protected override bool IsHelpless => !IsSpent && base.IsHelpless;

    /// <summary>The use was spent when the shot was ordered; a client's word for that does not count.</summary>
    private bool IsSpent => Input.Buffered && !IsReceived;

    public override bool GivesAway => true;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        if (Health.IsDead() || Skill == null || Input.ShootDir == Vector2.Zero)
            return false;

        if (IsSpent || Inventory.CanUseSkill(Input.SlotType))
            return true;

        error = NetworkErrorType.CantUse;
        return false;
    }

    public override void PreExecute()
    {
        if (!IsSpent)
            Spend(Input.SlotType, Input.Tick);
    }

    public override void ExecuteLogic()
    {
        if (Visibility.Exists())
            Visibility.RefreshAction();
        if (PlayerObject.GetComponent<IImmunity>() is { } immunity)
            immunity.CancelImmunity();
        if (PlayerObject.GetComponent<InvisibilityController>() is { } invisibility)
            invisibility.CancelInvisibility();
        if (PlayerObject.GetComponent<SelfKnockbackController>() is { } recoil && !Inventory.IsLockedStunOnTick(InventorySlotType.Special))
            recoil.ApplySelfKnockback(ShootDir, Input.Tick);

        TryCallOnPlayerShoot();
    }

    public override void ExecutePosNotify()
    {
        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
            aimed.UpdateWeapon(Input.SlotType, Skill, forceCreate: false);

        TryCallOnPlayerShoot();
    }

    public override int MaxInputPerTick() => MostShotsPerSecond;

    public override void Setup(ShootGameInput input)
    {
        base.Setup(input);
        (ShootDir, ProjectileId, _calledOnPlayerShoot) = (Input.ShootDir, GetNextInputId(), false);
    }

    /// <summary>Lets whatever bends the player's shots have its say; his own recoil follows.</summary>
    protected void BendShot(SkillProfile skill)
    {
        var distance = 0f;
        BendShot(skill, ref distance);
    }

    /// <inheritdoc cref="BendShot(SkillProfile)"/>
    /// <param name="distance">How far it goes.</param>
    protected void BendShot(SkillProfile skill, ref float distance)
    {
        foreach (var modifier in PlayerObject.Each<IShootModifier>())
        {
            if (distance > 0)
                distance = modifier.DistanceModifier(skill, distance, skill.SkillData.Get<float>(NetworkDataType.Range));

            ShootDir = modifier.DirectionModifier(skill, ShootDir.ToVector3()).ToVector2();
        }
    }

    /// <summary>Tells of the shot once, however many steps run here.</summary>
    protected void TryCallOnPlayerShoot()
    {
        if (_calledOnPlayerShoot || Skill is not { } skill)
            return;

        _calledOnPlayerShoot = true;
        foreach (var observer in PlayerObject.GetComponents<IShootable>())
            observer.OnPlayerShot(skill.Category, skill.SubCategory, skill.SkillData.Get<short>(NetworkDataType.Damage), ProjectileId);
    }
}
