using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Makes an animal use its weapons and special repeatedly, for tests and previews.</summary>
public sealed partial class DummyBotController : Behaviour
{
    private const float SecondsBetweenShots = 2;

    private GameInputController _input = null!;
    private GameInventoryController _inventory = null!;
    private float _shootTimer;
    private bool _isTimed = true;

    /// <summary>Slot of the weapon to fire.</summary>
    public InventorySlotType WeaponType { get; set; } = InventorySlotType.FirstWeapon;

    /// <summary>Fires in a direction, or ahead without one, and resets the weapon's cooldown.</summary>
    public void Shoot(Vector3? forcedDirection = null)
    {
        _input.AddInput(new ShootGameInput(WeaponType, GameCore.Tick, 0, GetDirection(forcedDirection)), sendToServer: true, serverValidation: false);
        _inventory.GetSkillInSlot(WeaponType)?.ResetUse();
    }

    /// <inheritdoc cref="Shoot"/>
    public void UseSpecial(Vector3? forcedDirection = null)
    {
        if (!_inventory.CanUseSkill(InventorySlotType.Special))
            return;

        _input.AddInput(new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, GetDirection(forcedDirection)), sendToServer: true, serverValidation: false);
        _inventory.GetSkillInSlot(InventorySlotType.Special)?.ResetUse();
    }

    /// <summary>Moves one step ahead.</summary>
    public void Walk() => GetComponent<MovementController>()!.Move(new MoveGameInput(GetDirection(forced: null), GameCore.Tick));

    /// <summary>Starts to use all weapons and the special in turn, with the next higher rarity each time, aimed at one place.</summary>
    /// <param name="delayBetweenActions">Seconds between two actions.</param>
    /// <param name="useWeapons">True to use the weapons as well, false for the special only.</param>
    /// <param name="target">Place to aim at.</param>
    public void StartDebugBehaviour(float delayBetweenActions, bool useWeapons, Vector3 target)
    {
        if (!_isTimed)
            return;

        _isTimed = false;
        Transform.Rotation = Rotation.Yaw(Rotation.YawOf(target - Transform.Position));
        StartRoutine(FireEverything(delayBetweenActions / 2, useWeapons, target - Transform.Position));
    }

    protected override void Start() => (_input, _inventory) = (GetComponent<GameInputController>()!, GetComponent<GameInventoryController>()!);

    protected override void Update()
    {
        if (!_isTimed)
            return;

        if (_shootTimer > SecondsBetweenShots)
        {
            _shootTimer -= SecondsBetweenShots;
            Shoot();
        }

        _shootTimer += Runtime.Current.Time.Delta;
    }

    private Vector2 GetDirection(Vector3? forced)
    {
        var direction = (forced ?? Transform.Forward).ToVector2();
        return direction.Length() > 0.00001f ? Vector2.Normalize(direction) : Vector2.Zero;
    }

    private void PrepareWeapon()
    {
        var category = _inventory.GetSupportedCategory(WeaponType);
        var rarity = _inventory.GetSkillInSlot(WeaponType)?.Rarity is { } held and < SkillRarity.Unique ? held + 1 : SkillRarity.Uncommon;
        _inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(category).GetSkillProfile(rarity)!, out _);
    }

    private IEnumerator<Wait> FireEverything(float pause, bool useWeapons, Vector3 direction)
    {
        yield return Wait.Seconds(pause);
        while (true)
        {
            foreach (var (_, slot) in useWeapons ? _inventory.WeaponSkills : [])
            {
                WeaponType = slot;
                PrepareWeapon();
                yield return Wait.Seconds(pause);
                Shoot(direction);
                yield return Wait.Seconds(pause);
            }

            yield return Wait.Seconds(pause);
            UseSpecial(direction);
            yield return Wait.Seconds(pause);
        }
    }
}
