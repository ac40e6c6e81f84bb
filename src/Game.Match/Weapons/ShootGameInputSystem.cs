using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;

namespace Game.Match.Weapons;

/// <summary>Fires a weapon: spends its use, gives its player away and tells who follows its shots.</summary>
public abstract class ShootGameInputSystem(
    HealthController? health, GameInventoryController inventory, VisibilityController? visibilityController, ShootGameInput shoot, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    private const int MostShotsPerSecond = 5;

    private bool _calledOnPlayerShoot;

    /// <summary>Tells the attacks of one side apart.</summary>
    public int ProjectileId { get; private set; } = GetNextInputId();

    protected GameInventoryController Inventory => inventory;
    protected ShootGameInput Shoot => shoot;
    protected SkillProfile? Skill => inventory.GetSkillInSlot(shoot.SlotType);

    /// <summary>Where the shot goes once everything has had its say.</summary>
    protected Vector2 ShootDir { get; set; } = shoot.ShootDir;

    /// <summary>The use was spent when the shot was ordered; a client's word for that does not count.</summary>
    private bool IsSpent => shoot is { Buffered: true, IsReceived: false };

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        if ((health.Exists() && health.IsDead()) || Skill == null || shoot.ShootDir == Vector2.Zero)
            return false;

        if (IsSpent || inventory.CanUseSkill(shoot.SlotType))
            return true;

        error = NetworkErrorType.CantUse;
        return false;
    }

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && Skill != null;

    public override void PreExecute()
    {
        if (!IsSpent)
            inventory.UseSkillInSlot(shoot.SlotType, shoot.Tick);
    }

    public override void ExecuteLogic()
    {
        if (visibilityController.Exists())
            visibilityController.RefreshAction();
        if (_sceneObject.GetComponent<ImmunityController>() is { } immunity)
            immunity.CancelImmunity();
        if (_sceneObject.GetComponent<InvisibilityController>() is { } invisibility)
            invisibility.CancelInvisibility();
        if (_sceneObject.GetComponent<SelfKnockbackController>() is { } recoil && !inventory.IsLockedStunOnTick(InventorySlotType.Special))
            recoil.ApplySelfKnockback(ShootDir, shoot.Tick);

        TryCallOnPlayerShoot();
    }

    public override void ExecutePosNotify()
    {
        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
            aimed.UpdateWeapon(shoot.SlotType, Skill, forceCreate: false);

        TryCallOnPlayerShoot();
    }

    public override int MaxInputPerTick() => MostShotsPerSecond;

    /// <summary>Tells of the shot once, however many steps run here.</summary>
    protected void TryCallOnPlayerShoot()
    {
        if (_calledOnPlayerShoot || Skill is not { } skill)
            return;

        _calledOnPlayerShoot = true;
        foreach (var observer in _sceneObject.GetComponents<IShootable>())
            observer.OnPlayerShot(skill.Category, skill.SubCategory, skill.SkillData.Get<short>(NetworkDataType.Damage), ProjectileId);
    }
}
