using System.Diagnostics.CodeAnalysis;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Input;

/// <summary>Finds what carries out an input of a player, which depends on the skills that the player holds.</summary>
public sealed class GameInputSystemFactory(GameInputController inputController)
{
    private readonly SceneObject _playerObject = inputController.SceneObject;
    private readonly GameInventoryController? _inventoryController = inputController.GetComponent<GameInventoryController>();
    private readonly HealthController? _healthController = inputController.GetComponent<HealthController>();
    private readonly AbilitySystem? _abilitySystem = inputController.GetComponent<AbilitySystem>();
    private readonly MovementController? _movementController = inputController.GetComponent<MovementController>();
    private readonly VisibilityController? _visibilityController = inputController.GetComponent<VisibilityController>();

    private uint PlayerNetId => inputController.NetId;

    /// <summary>Never none: what nobody can carry out is refused wherever it is checked.</summary>
    public GameInputSystem CreateSystem(GameInput input, bool isLogic, bool isPosNotify, bool isPreNotify)
    {
        if (!_inventoryController.Exists() || CreateSystem(input, _inventoryController) is not { } system)
            return new GameNullInputSystem(_playerObject, PlayerNetId);

        system.IsClient = GameCore.IsClient;
        system.IsServer = GameCore.IsServer;
        system.IsLogic = isLogic;
        system.IsPosNotify = isPosNotify;
        system.IsPreNotify = isPreNotify;
        return system;
    }

    private GameInputSystem? CreateSystem(GameInput input, GameInventoryController inventory) => input switch
    {
        AimDynamicGameInput aim when _movementController.Exists() =>
            new AimDynamicGameInputSystem(inventory, _movementController, inputController, aim, _playerObject, PlayerNetId),
        AimGenericGameInput aim => new AimGenericGameInputSystem(inventory, aim, _playerObject, PlayerNetId),
        AimShootGameInput aim => new AimShootGameInputSystem(_healthController, inventory, aim, _playerObject, PlayerNetId),
        AimGameInput aim => new AimGameInputSystem(inventory, aim, _playerObject, PlayerNetId),
        AimHideGameInput hide => new AimHideGameInputSystem(_playerObject, PlayerNetId) { ExecutionTick = GameCore.Tick + hide.DelayToHide },
        AimHideGenericGameInput hide =>
            new AimHideGenericGameInputSystem(inventory, hide, _playerObject, PlayerNetId) { ExecutionTick = GameCore.Tick + hide.DelayToHide },
        AimHideDynamicGameInput hide when _movementController.Exists() =>
            new AimHideDynamicGameInputSystem(_movementController, inventory, hide, _playerObject, PlayerNetId) { ExecutionTick = hide.TickToHide },
        AimShootCancelGameInput release =>
            new AimShootCancelGameInputSystem(inventory, inputController, release, _playerObject, PlayerNetId) { ExecutionTick = GameCore.Tick + release.DelayToHide },
        ShootGameInput shoot when inventory.HasSkillInSlot(shoot.SlotType) => CreateShootInputSystem(shoot, inventory),
        // Only what happens in the match sets off such an ability; a client cannot ask for one.
        TriggeredAbilityGameInput => null,
        SpecialGameInput special when IsAbility(inventory, out var skill) =>
            new AbilitySystemSpecialGameInputSystem(_healthController, _abilitySystem!, skill, inventory, special, _playerObject, PlayerNetId),
        CancelSkillGameInput when IsAbility(inventory, out var skill) => new AbilitySystemCancelGameInputSystem(skill, _abilitySystem!, _playerObject, PlayerNetId),
        ConsumableGameInput consumable => CreateConsumableInputSystem(consumable, inventory),
        HealGameInput heal when _healthController.Exists() => new HealGameInputSystem(_healthController, inventory, heal, _playerObject, PlayerNetId),
        BufferInput buffer => new BufferInputSystem(inputController, inventory, buffer, _playerObject, PlayerNetId),
        _ => null,
    };

    /// <summary>The player's special is an ability graph.</summary>
    private bool IsAbility(GameInventoryController inventory, [NotNullWhen(true)] out SkillProfile? skill) =>
        inventory.TryGetSkillInSlot(InventorySlotType.Special, out skill) && skill.SubCategory == SkillSubCategory.AbilitySystemSpecial && _abilitySystem.Exists();

    private ShootGameInputSystem? CreateShootInputSystem(ShootGameInput shoot, GameInventoryController inventory)
    {
        var (health, visibility, player, netId) = (_healthController, _visibilityController, _playerObject, PlayerNetId);
        ShootGameInputSystem? system = inventory.GetWeaponStyle(inventory.GetSkillInSlot(shoot.SlotType)!.Category) switch
        {
            SkillCategory.Bow => new BowGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.Bomb => new BombInflictDamageGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.Gun => new GunGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.MachineGun => new MachineGunGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.Spear => new SniperGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.FocusThrow => new FocusThrowGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.Melee => new MeleeGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.BombRoll => new BombRollDamageGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.ArrowRain => new ArrowRainGameInputSystem(health, inventory, visibility, shoot, player, netId),
            SkillCategory.RoundMelee => new RoundMeleeGameInputSystem(health, inventory, visibility, shoot, player, netId),
            _ => null,
        };
        if (system != null)
            system.ExecutionTick = GameCore.Tick + shoot.ShootDelay;

        return system;
    }

    private ConsumableGameInputSystem? CreateConsumableInputSystem(ConsumableGameInput consumable, GameInventoryController inventory)
    {
        ConsumableGameInputSystem? system = inventory.GetSkillInSlot(consumable.SlotType)?.SubCategory switch
        {
            SkillSubCategory.BulletProof when _healthController.Exists() =>
                new BulletProofGameInputSystem(_healthController, inventory, consumable, _playerObject, PlayerNetId),
            SkillSubCategory.Trap => new TrapGameInputSystem(inventory, consumable, _playerObject, PlayerNetId),
            _ => null,
        };
        if (system != null)
            system.ExecutionTick = GameCore.Tick + consumable.UseDelay;

        return system;
    }
}
