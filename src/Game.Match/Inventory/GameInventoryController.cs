using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>The skills that a player, or anything else that fights, holds in a match, and when it may use them.</summary>
/// <remarks>The server alone decides what a slot holds. The owner's client uses skills ahead of the server, which corrects it.</remarks>
public partial class GameInventoryController : GameNetworkBehaviour, IGameFixedUpdateObserver, ILake, IHealth
{
    [Dependency] private static partial GameCore Core { get; }

    [Field] private List<InitialSkill> _initialInventorySkills = [];

    private readonly ItemStickers _stickers = new();
    private PlayerController? _playerController;
    private HealthController? _healthController;
    private AbilitySystem? _abilitySystem;
    private PlayerLatencyController? _latencyController;
    private GameInputController? _inputController;

    private IInventory[] _inventoryObservers = [];
    private ISkillAdded[] _skillAddedObservers = [];

    public GameInventoryController()
    {
        _cooldowns = new SkillCooldowns(this);
        _exchange = new ExchangeOffers(this);
    }

    /// <summary>A bot that belongs to someone hits as hard as its owner's weapons do.</summary>
    [Field] public bool UseParentLevel { get; set; }

    /// <summary>The kind of the character's special, also on its template.</summary>
    public SkillSubCategory SpecialSkill => _initialInventorySkills[0].SkillObject.SubCategory;

    /// <summary>The ability graph of the character's special, also on its template; -1 for none.</summary>
    public int AbilityGraphId => _initialInventorySkills[0].SkillObject.AbilityGraphId;

    private static bool IsDedicatedServer => GameCore.IsServer && !GameCore.IsClient;

    /// <summary>Finds the owner's boosts again, after one was added.</summary>
    public void RefreshPickupBoostObservers() => _pickUpSpeed.FindBoosts(SceneObject);

    /// <summary>Finds again who adjusts new skills, after such a component was added.</summary>
    public void RefreshSkillAddedObservers() => _skillAddedObservers = GetComponents<ISkillAdded>();

    public void SetSpecialStickerAvailable(string stickerType, bool available) => _stickers.SetAvailable(stickerType, available);

    /// <inheritdoc cref="ItemStickers.TryUpdate"/>
    public bool TryUpdateStickers(string[] currentStickers) => _stickers.TryUpdate(currentStickers);

    public void FixedUpdateLoop()
    {
        if (GameCore.IsServer)
            CheckExpiredPickupBoosts();

        _bufferMode.BeginTick();
    }

    protected override void AwakeCallback()
    {
        // The table stands twice in the component's state, which all sides of a match expect.
        RegisterSyncObject(_lockData);

        _playerController = GetComponent<PlayerController>();
        _healthController = GetComponent<HealthController>();
        _abilitySystem = GetComponent<AbilitySystem>();
        _latencyController = GetComponent<PlayerLatencyController>();
        _inputController = GetComponent<GameInputController>();
        if (_inputController.Exists())
            _inputController.OnSlotError += SlotErrorHandler;

        _cooldowns.Setup();
        OwnWeaponBehaviours();
        RebuildSkillCategoryCache();
    }

    protected override void StartServerCallback()
    {
        foreach (var initial in _initialInventorySkills)
        {
            if (initial.SkillObject.GetSkillProfile(initial.Rarity) is { } skill)
                AddSkill(skill, out _);
            else
                Log.Error($"{Name} starts with {initial.SkillObject.Name}, which does not exist as {initial.Rarity}.");
        }

        RebuildUpgradeCategoryCache();
    }

    protected override void StartCallback()
    {
        _pickUpSpeed.UsualTicks = (int)(_timeToCollectItemInMilliseconds * TicksPerMillisecond);
        _cooldowns.FindModifiers();
        _inventoryObservers = GetComponents<IInventory>();
        RefreshPickupBoostObservers();
        RefreshSkillAddedObservers();
        if (!GameCore.IsServer)
            ReadSkills();
    }

    protected override void OnDestroy()
    {
        if (_inputController.Exists())
            _inputController.OnSlotError -= SlotErrorHandler;

        foreach (var behaviour in _ownBehaviours)
            behaviour.DestroyNow();

        base.OnDestroy();
    }
}
