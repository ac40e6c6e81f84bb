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

/// <summary>Fires a weapon: spends its use, reveals a hidden player, and notifies the observers of shots.</summary>
public abstract class ShootGameInputSystem : SkillUseGameInputSystem<ShootGameInput>
{
    private const int MostShotsPerSecond = 5;

    private bool _calledOnPlayerShoot;

    /// <summary>The id of the attack.</summary>
    public int ProjectileId { get; private set; }

    protected ShootGameInput Shoot => Input;
    protected SkillProfile? Skill => Inventory.GetSkillInSlot(Input.SlotType);

    /// <summary>The direction of the shot after all modifiers.</summary>
    protected Vector2 ShootDir { get; set; }

    /// <summary>A stun does not prevent a shot whose use is spent already.</summary>
    protected override bool IsHelpless => !IsSpent && base.IsHelpless;

    /// <summary>Whether the use was spent when the shot was buffered. A client's claim of this is ignored.</summary>
    private bool IsSpent => Input.Buffered && !IsReceived;

    public override bool GivesAway => true;

    /// <summary>Others see and hear each shot, however soon it follows one of another weapon.</summary>
    public override bool IsRelayThrottled => false;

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
        // Others hear of a buffered shot only now. A burst has spent its use when it began.
        if (!IsSpent || (Side == InputSide.Observer && !Inventory.IsAimShootSkill(Input.SlotType)))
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

    public override void ExecutePosNotify() => TryCallOnPlayerShoot();

    public override int MaxInputPerTick() => MostShotsPerSecond;

    public override void Setup(ShootGameInput input)
    {
        base.Setup(input);
        (ShootDir, ProjectileId, _calledOnPlayerShoot) = (Input.ShootDir, GetNextInputId(), false);
    }

    /// <summary>Applies the player's shot modifiers, and then the recoil.</summary>
    protected void BendShot(SkillProfile skill)
    {
        var distance = 0f;
        BendShot(skill, ref distance);
    }

    /// <inheritdoc cref="BendShot(SkillProfile)"/>
    /// <param name="distance">The distance of the shot in world units, which modifiers may change.</param>
    protected void BendShot(SkillProfile skill, ref float distance)
    {
        foreach (var modifier in PlayerObject.Each<IShootModifier>())
        {
            if (distance > 0)
                distance = modifier.DistanceModifier(skill, distance, skill.SkillData.Get<float>(NetworkDataType.Range));

            ShootDir = modifier.DirectionModifier(skill, ShootDir.ToVector3()).ToVector2();
        }
    }

    /// <summary>Notifies the observers of shots, once for each shot on this machine.</summary>
    protected void TryCallOnPlayerShoot()
    {
        if (_calledOnPlayerShoot || Skill is not { } skill)
            return;

        _calledOnPlayerShoot = true;

        // The weapon comes first, because taking another one into the hand would end the movement of the shot.
        TakeInHand(skill);
        foreach (var observer in PlayerObject.GetComponents<IShootable>())
            observer.OnPlayerShot(skill.Category, skill.SubCategory, skill.SkillData.Get<short>(NetworkDataType.Damage), ProjectileId);
    }

    /// <summary>Lets the animal hold the weapon that it fires. The server also keeps it for clients that receive the animal later.</summary>
    protected void TakeInHand(SkillProfile skill)
    {
        if (IsServer)
            Inventory.UpdateLastWeapon(Input.SlotType);

        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
            aimed.PointWeapon(Input.SlotType, skill, ShootDir);
    }
}
