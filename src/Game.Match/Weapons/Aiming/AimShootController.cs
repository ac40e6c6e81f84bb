/*
 * Fires the shots of one burst, tick by tick, after AimShootCancelGameInputSystem has added the
 * component and called Setup. Setup fixes the direction, the number of shots and the first tick,
 * and locks the inventory. FixedUpdateLoop then queues a ShootGameInput per shot on the server,
 * whereas a client only shows the shot. Death, a changed skill, swimming, Cancel or the last shot
 * lead to End, which destroys the component.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Fires a burst in one direction.</summary>
public sealed class AimShootController : GameBehaviour, IGameFixedUpdateObserver, ILake
{
    private GameInventoryController _inventoryController = null!;
    private HealthController _health = null!;
    private GameInputController _inputController = null!;
    private AimShootProperties _aimProperties;
    private SkillProfile? _skill;
    private Vector2 _direction;
    private int _nextShootTick;
    private int _maxBullets;
    private int _bulletsShot;
    private bool _active;
    private bool _isShown;

    /// <summary>
    /// Turns true with the last shot, but the component stays until the next update calls End.
    /// </summary>
    public bool ShotsEnded => _bulletsShot >= _maxBullets;

    public void Setup(AimShootProperties properties, AimShootCancelGameInput input, GameInputController inputController)
    {
        _aimProperties = properties;
        _inputController = inputController;
        _inventoryController = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _direction = input.Direction;
        // Shots is an integer division: 20 ticks at 6 per shot give 3 shots. With 0 ticks per shot
        // it is 0, and the first update ends the burst.
        _maxBullets = properties.Shots;
        var lerp = GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;
        // The player's interpolation ticks shorten the start delay, but not below zero: a delay of
        // 10 with 4 ticks of interpolation leaves 6, with 12 it leaves 0.
        var delay = Math.Max(properties.TicksStartDelay - lerp, 0);
        _nextShootTick = GameCore.Tick + delay;
        _skill = _inventoryController.GetSkillInSlot(properties.SlotType);
        if (_skill != null)
            Bend(_skill);

        _active = true;
        _inventoryController.LockInventory(LockOrigin.Unknown, properties.TicksDuration + delay, GameCore.Tick);
        if (!input.Buffered)
            _inventoryController.UseSkillInSlot(properties.SlotType, GameCore.Tick + input.DelayToHide);
    }

    public void Cancel() => End();

    public void FixedUpdateLoop()
    {
        if (!_active)
            return;

        // Comparing with the skill from Setup ends the burst when the slot is emptied or refilled,
        // so that no shot comes from another weapon.
        if (ShotsEnded || _health.IsDead() || _inventoryController.GetSkillInSlot(_aimProperties.SlotType) != _skill)
        {
            End();
            return;
        }

        if (GameCore.IsClient && !_isShown)
            Show();
        if (_nextShootTick > GameCore.Tick)
            return;

        // Counts from the planned tick, not the current one, so that a late shot does not delay
        // the rest: with 6 ticks per shot, shots planned for 100, 106 and 112 keep these ticks
        // even if the second runs at 107.
        _nextShootTick += _aimProperties.TicksPerShot;
        _bulletsShot++;
        if (GameCore.IsServer)
            _inputController.AddInput(new ShootGameInput(_aimProperties.SlotType, GameCore.Tick, 0, _direction, Buffered: true), sendToServer: true, serverValidation: false);
        else
            ShowShot();
    }

    /// <summary>Ends the burst when its player starts to swim.</summary>
    void ILake.StartSwimming()
    {
        // Has to come before End, which clears _active.
        if (_active)
            _inventoryController.UseSkillInSlot(_aimProperties.SlotType, GameCore.Tick);

        End();
    }

    void ILake.StopSwimming()
    {
    }

    void ILake.StartUnderWater()
    {
    }

    void ILake.StopUnderWater(bool isGoingToGround)
    {
    }

    /// <summary>Applies the player's shot modifiers once, so that the whole burst has the same direction.</summary>
    private void Bend(SkillProfile skill)
    {
        // Each modifier receives the result of the one before, so their order can matter.
        var direction = _direction.ToVector3();
        foreach (var modifier in SceneObject.Each<IShootModifier>())
            direction = modifier.DirectionModifier(skill, direction);

        _direction = direction.ToVector2();
    }

    private void Show()
    {
        _isShown = true;
        foreach (var aimed in GetComponents<IAimWeapon>())
        {
            aimed.ForceAimRotation(_direction);
            aimed.LockWeaponChange();
        }
    }

    private void ShowShot()
    {
        if (_skill is not { } skill)
            return;

        foreach (var aimed in GetComponents<IAimWeapon>())
            aimed.PointWeapon(_aimProperties.SlotType, skill, _direction);

        foreach (var observer in GetComponents<IShootable>())
            observer.OnPlayerShot(skill.Category, skill.SubCategory, skill.SkillData.Get<short>(NetworkDataType.Damage), 0);
    }

    private void End()
    {
        // Several paths lead here, and only the first call may clean up.
        if (!_active)
            return;

        _active = false;
        // Undoes what Show did to the rotation and the weapon.
        if (GameCore.IsClient)
        {
            foreach (var aimed in GetComponents<IAimWeapon>())
            {
                aimed.StopAimRotation();
                aimed.UnlockWeaponChange();
            }
        }

        if (_inputController.IsLocalPlayer)
        {
            foreach (var hint in GetComponents<IHintWeapon>())
                hint.HideAllHints();
        }

        this.Destroy();
    }
}
