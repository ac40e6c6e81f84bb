using System.Diagnostics.CodeAnalysis;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>The skills that a player or another fighting object holds in a match, with their cooldowns and locks.</summary>
/// <remarks>Only the server decides what a slot holds. The owner's client predicts the use of skills, and the server corrects it.</remarks>
[Reusable]
public partial class GameInventoryController : GameNetworkBehaviour, IGameFixedUpdateObserver, ILake, IHealth
{
    internal const float TicksPerMillisecond = 0.02f;

    [Field] private List<InitialSkill> _initialInventorySkills = [];
    [Field] private SkillCategory _specialCategorySlot = SkillCategory.Special;
    [Field] private SkillCategory _firstConsumableCategorySlot = SkillCategory.Consumable;
    [Field] private SkillCategory _secondConsumableCategorySlot = SkillCategory.Consumable;
    [Field] private SkillCategory _thirdConsumableCategorySlot = SkillCategory.ConsumablePurchase;
    [Field] private SkillCategory _firstPotionCategorySlot = SkillCategory.MedKit;
    [Field] private SkillCategory _secondPotionCategorySlot = SkillCategory.MedKit;
    [Field] private List<LockOrigin> _consumablesLockOriginImmunities = [];
    [Field] private List<LockOrigin> _weaponsLockOriginImmunities = [];
    [Field] private List<LockOrigin> _specialLockOriginImmunities = [];
    [Field] private int _timeToCollectItemInMilliseconds = 5400;

    // Clients receive the following properties in this order.
    [Sync] private readonly SkillLockDataSync _lockData = new();
    [Sync(Hook = nameof(SyncSpecial))] private partial ProfileDataStruct Special { get; set; }
    [Sync(Hook = nameof(SyncFirstWeapon))] private partial ProfileDataStruct FirstWeapon { get; set; }
    [Sync(Hook = nameof(SyncSecondWeapon))] private partial ProfileDataStruct SecondWeapon { get; set; }
    [Sync(Hook = nameof(SyncThirdWeapon))] private partial ProfileDataStruct ThirdWeapon { get; set; }
    [Sync(Hook = nameof(SyncFourthWeapon))] private partial ProfileDataStruct FourthWeapon { get; set; }
    [Sync(Hook = nameof(SyncFirstConsumable))] private partial ProfileDataStruct FirstConsumable { get; set; }
    [Sync(Hook = nameof(SyncSecondConsumable))] private partial ProfileDataStruct SecondConsumable { get; set; }
    [Sync(Hook = nameof(SyncThirdConsumable))] private partial ProfileDataStruct ThirdConsumable { get; set; }
    [Sync(Hook = nameof(SyncFirstPotion))] private partial ProfileDataStruct FirstPotion { get; set; }
    [Sync(Hook = nameof(SyncSecondPotion))] private partial ProfileDataStruct SecondPotion { get; set; }

    /// <summary>The additional range of the owner's weapons.</summary>
    [Sync] public partial short RangeWeaponModifier { get; private set; }

    /// <summary>The weapon slot that was used last, from 1 to 4; 0 before any was used.</summary>
    [Sync] internal partial byte LastWeaponUsed { get; private set; }

    /// <summary>Whether the owner cannot pick up droppables.</summary>
    [Field, Sync] public partial bool CantCollectDroppables { get; set; }

    private readonly SkillSlots _slots;
    private readonly CharacterWeapons _weapons;
    private readonly SkillCooldowns _cooldowns;
    private readonly SkillLocks _locks;
    private readonly SkillPlacing _placing;
    private readonly SkillDrops _drops;
    private readonly ExchangeOffers _exchange;
    private readonly PickUpSpeed _pickUpSpeed;
    private readonly WeaponLevels _levels;
    private readonly ItemStickers _stickers = new();
    private PlayerController? _playerController;
    private PlayerLatencyController? _latencyController;
    private GameInputController? _inputController;
    private BiomeController? _biome;
    private MovementController? _movement;

    public GameInventoryController()
    {
        _slots = new SkillSlots(this);
        _weapons = new CharacterWeapons(this);
        _cooldowns = new SkillCooldowns(this);
        _locks = new SkillLocks(this, _lockData);
        _placing = new SkillPlacing(this, _slots, _cooldowns, _locks);
        Uses = new SkillUse(this, _cooldowns, BufferMode);
        _drops = new SkillDrops(this);
        _exchange = new ExchangeOffers(this);
        _pickUpSpeed = new PickUpSpeed(this);
        _levels = new WeaponLevels(this);
    }

    /// <inheritdoc cref="SkillPlacing.OnAddSkill"/>
    public event Action<SceneObject, SkillProfile?>? OnAddSkill { add => _placing.OnAddSkill += value; remove => _placing.OnAddSkill -= value; }

    /// <inheritdoc cref="SkillPlacing.OnAddNewSkill"/>
    public event Action<SkillProfile?, SkillProfile?>? OnAddNewSkill { add => _placing.OnAddNewSkill += value; remove => _placing.OnAddNewSkill -= value; }

    /// <inheritdoc cref="SkillDrops.OnDropSkill"/>
    public event Action<SceneObject, SkillProfile>? OnDropSkill { add => _drops.OnDropSkill += value; remove => _drops.OnDropSkill -= value; }

    /// <summary>Raised when the owner gets a fourth weapon slot.</summary>
    public event Action? OnFourthWeaponAdded;

    [Field] public BaseSkillBehaviour? FirstWeaponBehaviour { get; set => field = _weapons.CopyOf(value); }
    [Field] public BaseSkillBehaviour? SecondWeaponBehaviour { get; set => field = _weapons.CopyOf(value); }
    [Field] public BaseSkillBehaviour? ThirdWeaponBehaviour { get; set => field = _weapons.CopyOf(value); }
    public BaseSkillBehaviour? FourthWeaponBehaviour { get; private set; }

    /// <summary>Whether a minion's damage depends on the weapon levels of its owner.</summary>
    [Field] public bool UseParentLevel { get; set; }

    /// <summary>False for an animal whose content is not finished.</summary>
    public bool HasSpecial => _initialInventorySkills is [var special, ..] && special.SkillObject.Exists();

    /// <summary>The character's special, which can also be read on the template.</summary>
    public SkillObject SpecialObject => _initialInventorySkills[0].SkillObject;

    /// <inheritdoc cref="SpecialObject"/>
    public SkillSubCategory SpecialSkill => SpecialObject.SubCategory;

    /// <summary>The ability graph of the character's special, which can also be read on the template; -1 for none.</summary>
    public int AbilityGraphId => SpecialObject.AbilityGraphId;

    /// <summary>On a client, the last skill on the ground that the owner stood on.</summary>
    public SkillProfile? DroppableInGround { get; set; }

    /// <summary>Whether any lock is active, also one that affects none of the owner's skills.</summary>
    public bool IsInventoryLocked => _lockData.IsLocked;

    public bool IsInventoryInBufferMode => BufferMode.IsActive;

    /// <inheritdoc cref="SkillBufferMode.OnForcedUnlock"/>
    public Action? OnBufferModeForcedUnlocked { get => BufferMode.OnForcedUnlock; set => BufferMode.OnForcedUnlock = value; }

    /// <summary>Clients do not learn what a player picks up whom they cannot see.</summary>
    protected override bool IsPrivate => true;

    internal static bool IsDedicatedServer => GameCore.IsServer && !GameCore.IsClient;

    /// <summary>Whether changes of slots on this machine notify the client's observers at once.</summary>
    internal bool ShowsChanges => GameCore.IsClient && !HoldsChangeHooks;

    internal SkillUse Uses { get; }

    internal SkillBufferMode BufferMode { get; } = new();

    /// <summary>The profile of the player; null for other objects.</summary>
    internal PlayerProfile? Profile => _playerController.Exists() ? _playerController.Profile : null;

    /// <inheritdoc cref="SkillSlots.this"/>
    public SkillProfile? GetSkillInSlot(InventorySlotType slotType) => _slots[slotType];

    public bool HasSkillInSlot(InventorySlotType slotType) => _slots[slotType] != null;
    public bool TryGetSkillInSlot(InventorySlotType slotType, [NotNullWhen(true)] out SkillProfile? skillProfile) => (skillProfile = _slots[slotType]) != null;

    /// <summary>The slots that accept a category, in the order in which they are filled. Callers must not change the list.</summary>
    public List<InventorySlotType> GetSlotsWithCategory(SkillCategory category) => _slots.Accepting(category);

    public bool HasFreeSlotOfCategory(SkillCategory category) => _slots.FindFree(category) != InventorySlotType.None;

    /// <inheritdoc cref="SkillSlots.WeaponCategories"/>
    public List<SkillCategory> GetAvailableWeaponList() => _slots.WeaponCategories;

    /// <summary>The category that a slot accepts; none for a weapon slot that the character does not have.</summary>
    public SkillCategory GetSupportedCategory(InventorySlotType slot) => slot switch
    {
        InventorySlotType.None => SkillCategory.None,
        InventorySlotType.Special => _specialCategorySlot,
        InventorySlotType.FirstConsumable => _firstConsumableCategorySlot,
        InventorySlotType.SecondConsumable => _secondConsumableCategorySlot,
        InventorySlotType.ThirdConsumable => _thirdConsumableCategorySlot,
        InventorySlotType.FirstMedKit => _firstPotionCategorySlot,
        InventorySlotType.SecondMedKit => _secondPotionCategorySlot,
        _ => GetWeaponSkillBehaviour(slot) is var weapon && weapon.Exists() ? weapon.Category : SkillCategory.None,
    };

    /// <inheritdoc cref="SkillPlacing.Add"/>
    public bool AddSkill(SkillProfile originalSkillProfile, out SkillProfile? profile, bool consumablePurchase = false) =>
        _placing.Add(originalSkillProfile, out profile, consumablePurchase);

    /// <inheritdoc cref="SkillPlacing.Put"/>
    public void AddSkillInSlot(InventorySlotType slotType, SkillProfile? skill) => _placing.Put(slotType, skill);

    /// <summary>On the server, empties a slot. After a theft, the owner is notified.</summary>
    public void RemoveSkillInSlot(InventorySlotType slotType, DropOrigin dropOrigin = DropOrigin.Death)
    {
        _placing.Put(slotType, null);
        if (dropOrigin == DropOrigin.Steal)
            _drops.TellOfSteal(slotType);
    }

    /// <inheritdoc cref="SkillPlacing.FindAdjusters"/>
    public void RefreshSkillAddedObservers() => _placing.FindAdjusters();

    /// <inheritdoc cref="CharacterWeapons.BehaviourIn"/>
    public BaseSkillBehaviour? GetWeaponSkillBehaviour(InventorySlotType slot) => _weapons.BehaviourIn(slot);

    public BaseSkillBehaviour? GetWeaponBehaviourByCategory(SkillCategory category, BaseSkillBehaviour? defaultBehaviour = null) =>
        _weapons.BehaviourOf(category, defaultBehaviour);

    /// <inheritdoc cref="CharacterWeapons.StyleOf"/>
    public SkillCategory GetWeaponStyle(SkillCategory category) => _weapons.StyleOf(category);

    /// <summary>Gives the owner a fourth weapon slot. Server and clients each call this themselves.</summary>
    public void AddFourthWeapon(BaseSkillBehaviour fourthWeaponBehaviour)
    {
        FourthWeaponBehaviour = _weapons.CopyOf(fourthWeaponBehaviour);
        _placing.Read(InventorySlotType.FourthWeapon, FourthWeapon);
        _slots.Sort();
        OnFourthWeaponAdded?.Invoke();
    }

    /// <summary>Stores the weapon slot that the owner used or filled last.</summary>
    public void UpdateLastWeapon(InventorySlotType slotType)
    {
        if (ServerOnly() && slotType.IsWeapon())
            LastWeaponUsed = (byte)(SkillSlots.Weapons.IndexOf(slotType) + 1);
    }

    /// <summary>Changes the range of all of the owner's weapons; a negative value lowers it.</summary>
    public void SetRangeWeaponModifier(short value)
    {
        if (ServerOnly())
            RangeWeaponModifier = value;
    }

    /// <inheritdoc cref="WeaponLevels.LevelFor"/>
    public int GetLevelByOrigin(ChangeHealthOrigin origin) => _levels.LevelFor(origin);

    /// <inheritdoc cref="WeaponLevels.Read"/>
    public void RebuildUpgradeCategoryCache() => _levels.Read();

    /// <inheritdoc cref="SkillUse.CanUse"/>
    public bool CanUseSkill(InventorySlotType slotType) => Uses.CanUse(slotType);

    /// <inheritdoc cref="SkillUse.CanAim"/>
    public bool CanAimSkill(InventorySlotType slotType, int useAsBuffer = -1, bool ignoreLocked = false) => Uses.CanAim(slotType, useAsBuffer, ignoreLocked);

    /// <inheritdoc cref="SkillUse.RemainingTicks"/>
    public int RemainingTimeToUseSkill(InventorySlotType slotType) => Uses.RemainingTicks(slotType);

    /// <inheritdoc cref="SkillUse.ReserveUse"/>
    public int GetSlotPossibleDelay(InventorySlotType slotType) => Uses.ReserveUse(slotType);

    /// <inheritdoc cref="SkillUse.Spend"/>
    public void UseSkillInSlot(InventorySlotType slot, int skillUsedTick, bool removeAfterUse = false) => Uses.Spend(slot, skillUsedTick, removeAfterUse);

    /// <summary>The charges that a slot's skill has now.</summary>
    public short CheckForCharges(InventorySlotType slot) => CheckForCharges(slot, Tick);

    /// <inheritdoc cref="SkillCooldowns.CheckForCharges"/>
    public short CheckForCharges(InventorySlotType slot, int tick) => _cooldowns.CheckForCharges(slot, tick);

    /// <inheritdoc cref="SkillCooldowns.GetCooldownTicks"/>
    public int GetCooldownTicks(InventorySlotType slot) => _cooldowns.GetCooldownTicks(slot);

    /// <inheritdoc cref="SkillCooldowns.GetCooldownReductionSum"/>
    public float GetCooldownReductionSum(InventorySlotType slot) => _cooldowns.GetCooldownReductionSum(slot);

    /// <inheritdoc cref="SkillCooldowns.GetCooldownTimePercentLeft"/>
    public float GetCooldownTimePercentLeft(InventorySlotType slot) => _cooldowns.GetCooldownTimePercentLeft(slot);

    /// <inheritdoc cref="SkillCooldowns.GetActiveCooldownTimePercentLeft"/>
    public bool GetActiveCooldownTimePercentLeft(InventorySlotType slot, out float cooldownValue) =>
        _cooldowns.GetActiveCooldownTimePercentLeft(slot, out cooldownValue);

    /// <inheritdoc cref="SkillCooldowns.GetSkillUsedId"/>
    public int GetSkillUsedId(InventorySlotType slot) => _cooldowns.GetSkillUsedId(slot);

    public void IncrementUsedSkillId(InventorySlotType slot) => _cooldowns.IncrementUsedSkillId(slot);

    /// <inheritdoc cref="SkillCooldowns.Reset"/>
    public void ResetCooldown(InventorySlotType slot) => _cooldowns.Reset(slot);

    /// <inheritdoc cref="SkillCooldowns.SetReady"/>
    public void SetTick(InventorySlotType slotType, int tick) => _cooldowns.SetReady(slotType, tick);

    /// <inheritdoc cref="SkillCooldowns.ShortenSpecial"/>
    public void ReduceCooldownSpecialNode(byte percentToReduce) => _cooldowns.ShortenSpecial(percentToReduce / 255f);

    /// <inheritdoc cref="SkillBufferMode.Begin"/>
    public void SetInventoryToBufferMode(int ticksToUnlock) => BufferMode.Begin(ticksToUnlock, _latencyController);

    public void ForceUnlockBufferMode() => BufferMode.End();

    /// <inheritdoc cref="SkillBufferMode.DelaySlot"/>
    public void AddBufferedTimeToSlot(InventorySlotType slotType, int time) => BufferMode.DelaySlot(slotType, time);

    public void RemoveBufferedTimeFromSlot(InventorySlotType slotType) => BufferMode.DelaySlot(slotType, 0);

    /// <summary>On the server, sends cooldowns, charges and offered exchanges to a player who has come back: only the owner's client knows them.</summary>
    public void InformOwner()
    {
        TargetRpcUpdateInventoryPossibleExchange(_exchange.Offered);
        Inform(Connection);
    }

    /// <summary>On the server, sends cooldowns and charges to a client that shows the owner's buttons from now on.</summary>
    public void Inform(NetworkConnection? viewer)
    {
        foreach (var slot in SkillSlots.All)
            Inform(viewer, slot);
    }

    /// <inheritdoc cref="SkillLocks.Lock"/>
    public void LockInventory(LockOrigin origin, int ticksToLock, int tickAction) => _locks.Lock(origin, ticksToLock, tickAction);

    public void UnlockInventory(LockOrigin origin, int tickAction) => _lockData.RemoveLock(origin, tickAction);
    public void RemoveAllInventoryLocks() => _lockData.RemoveAllLocks();

    /// <inheritdoc cref="SkillLocks.IsSecondAim"/>
    public bool InventoryIsLockByAimLock(LockOrigin origin) => _locks.IsSecondAim(origin);

    /// <inheritdoc cref="SkillLocks.IsEnabled"/>
    public void SetCanLockInventory(bool canLock) => _locks.IsEnabled = canLock;

    /// <summary>Whether the terrain, a stun, a trap or a missing bush prevents the use of a slot. The owner's own actions do not count.</summary>
    public bool IsForbidden(InventorySlotType slot) => _lockData.IsForbiddenOnTick(slot, Tick) || LacksBush(slot) || IsTrapped(slot);

    /// <summary>Whether the slot's skill needs a bush and the owner does not stand in one.</summary>
    public bool LacksBush(InventorySlotType slot) => GetSkillInSlot(slot)?.NeedsBush() == true && !(_biome.Exists() && _biome.CurrentBiome.IsBush());

    /// <summary>Whether the slot's skill needs free feet and a trap holds the owner.</summary>
    public bool IsTrapped(InventorySlotType slot) =>
        GetSkillInSlot(slot)?.NeedsFreeFeet() == true && _movement.Exists() && _movement.IsLockedOriginOnTick(LockOrigin.Trap, Tick);

    public bool IsSlotLocked(InventorySlotType slot) => IsSlotLocked(slot, Tick);
    public bool IsSlotLocked(InventorySlotType slot, int tick) => _lockData.IsSlotLockedOnTick(slot, tick);

    /// <summary>Whether a stun prevents the use of the slot's skill.</summary>
    public bool IsLockedStunOnTick(InventorySlotType slot) => _lockData.IsLockedStunOnTick(slot, Tick);

    public virtual void StartSwimming() => LockInventory(LockOrigin.Water, SkillLocks.Endless, int.MaxValue);
    public virtual void StopSwimming() => UnlockInventory(LockOrigin.Water, 0);
    public virtual void StartUnderWater() => LockInventory(LockOrigin.UnderWater, SkillLocks.Endless, int.MaxValue);
    public virtual void StopUnderWater(bool isGoingToGround) => UnlockInventory(LockOrigin.UnderWater, 0);

    /// <inheritdoc cref="SkillDrops.IsWatched"/>
    public void SetIsSpectating(bool isSpectating) => _drops.IsWatched = isSpectating;

    /// <inheritdoc cref="SkillDrops.Drop"/>
    public void DropSkill(SkillProfile? skill, bool isDead = true, DropOrigin origin = DropOrigin.Death, uint playerId = 0) =>
        _drops.Drop(skill, isDead, origin, playerId);

    /// <summary>On the server, sends the special's cooldown. On a slow line, the owner's client has not seen the same end of a special as the server.</summary>
    void IHealth.OnRevive()
    {
        if (IsDedicatedServer && IsConnectionReady)
            Inform(Connection, InventorySlotType.Special);
    }

    public virtual void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        foreach (var slot in SkillSlots.All)
            DropSkill(GetSkillInSlot(slot));
    }

    public bool InventoryPossibleExchange(InventorySlotType slot) => _exchange.IsOffered(slot);
    public bool InventoryForceExchange(InventorySlotType slot) => _exchange.IsAgreed(slot);

    /// <inheritdoc cref="ExchangeOffers.Awaited"/>
    public uint AwaitedDroppable => _exchange.Awaited;

    /// <inheritdoc cref="ExchangeOffers.Agree"/>
    public void ForceInventoryExchange(InventorySlotType slotType) => _exchange.Agree(slotType);

    /// <inheritdoc cref="ExchangeOffers.Check"/>
    public bool CheckRaritySlot(SkillProfile skillProfile, bool isHere = true, uint droppable = 0) => _exchange.Check(skillProfile, isHere, droppable);

    /// <inheritdoc cref="ExchangeOffers.Withdraw"/>
    public void RemovePossibleExchange(SkillCategory category, uint droppable = 0) => _exchange.Withdraw(category, droppable);

    /// <inheritdoc cref="PickUpSpeed.TicksFor"/>
    public int GetDroppableTicksToCollect(SkillProfile? skillProfile, DropOrigin dropOrigin, uint dropOriginNetId) =>
        _pickUpSpeed.TicksFor(skillProfile, dropOrigin, dropOriginNetId);

    /// <inheritdoc cref="PickUpSpeed.Add"/>
    public TemporaryPickupBoost? AddTemporaryPickupBoost(float weaponBoost, float consumableBoost, int endTick) =>
        ServerOnly() ? _pickUpSpeed.Add(weaponBoost, consumableBoost, endTick) : null;

    public void RemoveTemporaryPickupBoost(TemporaryPickupBoost boost)
    {
        if (ServerOnly())
            _pickUpSpeed.Remove(boost);
    }

    /// <summary>Searches the owner for boost components again, after one was added.</summary>
    public void RefreshPickupBoostObservers() => _pickUpSpeed.FindBoosts();

    public void SetSpecialStickerAvailable(string stickerType, bool available) => _stickers.SetAvailable(stickerType, available);

    /// <inheritdoc cref="ItemStickers.TryUpdate"/>
    public bool TryUpdateStickers(string[] currentStickers) => _stickers.TryUpdate(currentStickers);

    public void FixedUpdateLoop()
    {
        if (GameCore.IsServer)
        {
            _pickUpSpeed.RemoveExpired();
            _exchange.RemoveExpired();
        }

        BufferMode.BeginTick();
    }

    [ClientCall] public partial void RpcSetTick(InventorySlotType slot, int tick);
    [TargetCall] public partial void TargetRpcSetTick(NetworkConnection? connection, InventorySlotType slot, int tick);
    [TargetCall] public partial void TargetRpcReduceSpecialCooldown(NetworkConnection viewer, float percentToReduce);
    [TargetCall] public partial void TargetRpcSetSpecialCooldown(int nextAvailableTick);
    [TargetCall] private partial void TargetRpcRenewSkill(NetworkConnection? viewer, InventorySlotType slot, ProfileDataStruct data, int usedId);
    [TargetCall(Channel = 2)] internal partial void TargetRpcResetCooldown(NetworkConnection viewer, int slot);
    [TargetCall(Channel = 2)] internal partial void TargetRpcSyncUseSkill(InventorySlotType slotType, int usedTick, short charges, float cooldownReduction);
    [TargetCall(Channel = 2)] internal partial void TargetRpcGiveBackUse(InventorySlotType slotType);
    [TargetCall(Channel = 2)] internal partial void TargetRpcUpdateInventoryPossibleExchange(int possibleExchange);
    [TargetCall(Channel = 2)] internal partial void TargetRpcResetInventoryForceExchange();
    [ServerCall(Channel = 2)] internal partial void CmdWantDroppable(uint droppable);
    [ServerCall(Channel = 2)] internal partial void CmdForceInventoryExchange(short slot);
    [ClientCall(Channel = 2)] internal partial void RpcOnSkillDropped(string slotName, string effectName, uint netId);
    [ClientCall] internal partial void RpcAddTemporaryPickupBoost(int id, float weaponBoost, float consumableBoost, int endTick);
    [ClientCall] internal partial void RpcRemoveTemporaryPickupBoost(int id);

    internal List<LockOrigin> GetLockImmunities(InventorySlotType slot) =>
        slot.IsWeapon() ? _weaponsLockOriginImmunities : slot == InventorySlotType.Special ? _specialLockOriginImmunities : _consumablesLockOriginImmunities;

    internal void SetSkillData(InventorySlotType slot, ProfileDataStruct data)
    {
        switch (slot)
        {
            case InventorySlotType.Special: Special = data; break;
            case InventorySlotType.FirstWeapon: FirstWeapon = data; break;
            case InventorySlotType.SecondWeapon: SecondWeapon = data; break;
            case InventorySlotType.ThirdWeapon: ThirdWeapon = data; break;
            case InventorySlotType.FourthWeapon: FourthWeapon = data; break;
            case InventorySlotType.FirstConsumable: FirstConsumable = data; break;
            case InventorySlotType.SecondConsumable: SecondConsumable = data; break;
            case InventorySlotType.ThirdConsumable: ThirdConsumable = data; break;
            case InventorySlotType.FirstMedKit: FirstPotion = data; break;
            case InventorySlotType.SecondMedKit: SecondPotion = data; break;
        }
    }

    /// <summary>Changes the kind of weapon in the owner's second slot.</summary>
    protected void ChangeSecondWeapon(BaseSkillBehaviour behaviour)
    {
        SecondWeaponBehaviour = behaviour;
        _slots.Sort();
        _locks.Register(InventorySlotType.SecondWeapon, GetSkillInSlot(InventorySlotType.SecondWeapon));
    }

    protected override void AwakeCallback()
    {
        // The lock table is registered twice: the wire format of the component contains it twice.
        RegisterSyncObject(_lockData);

        _playerController = GetComponent<PlayerController>();
        _latencyController = GetComponent<PlayerLatencyController>();
        _biome = GetComponent<BiomeController>();
        _movement = GetComponent<MovementController>();
        _inputController = GetComponent<GameInputController>();
        if (_inputController.Exists())
            _inputController.OnSlotError += Uses.TakeBack;

        _cooldowns.Setup();
        _slots.Sort();
    }

    protected override void StartServerCallback()
    {
        foreach (var initial in _initialInventorySkills)
        {
            if (initial.SkillObject.GetSharedProfile(initial.Rarity) is { } skill)
                AddSkill(skill, out _);
            else
                Log.Error($"{Name} starts with {initial.SkillObject.Name}, which does not exist as {initial.Rarity}.");
        }

        _levels.Read();
    }

    protected override void StartCallback()
    {
        _pickUpSpeed.UsualTicks = (int)(_timeToCollectItemInMilliseconds * TicksPerMillisecond);
        _pickUpSpeed.FindBoosts();
        _cooldowns.FindModifiers();
        _placing.FindObservers();
        _placing.FindAdjusters();
        if (!GameCore.IsServer)
            _placing.Read([Special, FirstWeapon, SecondWeapon, ThirdWeapon, FourthWeapon, FirstConsumable, SecondConsumable, ThirdConsumable, FirstPotion, SecondPotion]);
    }

    protected override void OnDestroy()
    {
        if (_inputController.Exists())
            _inputController.OnSlotError -= Uses.TakeBack;

        _weapons.DestroyCopies();
        base.OnDestroy();
    }

    private void SyncSpecial(ProfileDataStruct data) => _placing.Receive(InventorySlotType.Special, data);
    private void SyncFirstWeapon(ProfileDataStruct data) => _placing.Receive(InventorySlotType.FirstWeapon, data);
    private void SyncSecondWeapon(ProfileDataStruct data) => _placing.Receive(InventorySlotType.SecondWeapon, data);
    private void SyncThirdWeapon(ProfileDataStruct data) => _placing.Receive(InventorySlotType.ThirdWeapon, data);
    private void SyncFourthWeapon(ProfileDataStruct data) => _placing.Receive(InventorySlotType.FourthWeapon, data);
    private void SyncFirstConsumable(ProfileDataStruct data) => _placing.Receive(InventorySlotType.FirstConsumable, data);
    private void SyncSecondConsumable(ProfileDataStruct data) => _placing.Receive(InventorySlotType.SecondConsumable, data);
    private void SyncThirdConsumable(ProfileDataStruct data) => _placing.Receive(InventorySlotType.ThirdConsumable, data);
    private void SyncFirstPotion(ProfileDataStruct data) => _placing.Receive(InventorySlotType.FirstMedKit, data);
    private void SyncSecondPotion(ProfileDataStruct data) => _placing.Receive(InventorySlotType.SecondMedKit, data);

    private void OnRpcSetTick(InventorySlotType slot, int tick) => SetTick(slot, tick);
    private void OnTargetRpcSetTick(InventorySlotType slot, int tick) => SetTick(slot, tick);
    private void OnTargetRpcReduceSpecialCooldown(float percentToReduce) => this.ReduceSpecialCooldown(percentToReduce);
    private void OnTargetRpcSetSpecialCooldown(int nextAvailableTick) => this.SetSpecialCooldown(nextAvailableTick);

    private void Inform(NetworkConnection? viewer, InventorySlotType slot)
    {
        if (GetSkillInSlot(slot) is { } skill)
            TargetRpcRenewSkill(viewer, slot, skill.GetProfileData(), GetSkillUsedId(slot));
    }

    private void OnTargetRpcRenewSkill(InventorySlotType slot, ProfileDataStruct data, int usedId) => AddStartHandler(_ =>
    {
        // The slot may have got another skill since the server sent this one.
        if (GetSkillInSlot(slot)?.IsSameSkill(new SkillProfile(data)) == true)
            _placing.Read(slot, data);

        _cooldowns.ContinueAfter(slot, usedId);
    });

    private void OnTargetRpcResetCooldown(int slot) => ResetCooldown((InventorySlotType)slot);
    private void OnTargetRpcSyncUseSkill(InventorySlotType slotType, int usedTick, short charges, float cooldownReduction) => Uses.Confirm(slotType, usedTick, charges, cooldownReduction);
    private void OnTargetRpcGiveBackUse(InventorySlotType slotType) => _inputController!.TakeBack(slotType, NetworkErrorType.CantUse);
    private void OnTargetRpcUpdateInventoryPossibleExchange(int possibleExchange) => _exchange.Offered = possibleExchange;
    private void OnTargetRpcResetInventoryForceExchange() => _exchange.Agreed = 0;
    private void OnCmdWantDroppable(uint droppable) => _exchange.Want(droppable);
    private void OnCmdForceInventoryExchange(short slot) => _exchange.Agreed |= 1 << slot;
    private void OnRpcOnSkillDropped(string slotName, string effectName, uint netId) => _drops.ReceiveSteal(slotName, effectName);
    private void OnRpcAddTemporaryPickupBoost(int id, float weaponBoost, float consumableBoost, int endTick) => _pickUpSpeed.Receive(new(id, weaponBoost, consumableBoost, endTick));
    private void OnRpcRemoveTemporaryPickupBoost(int id) => _pickUpSpeed.Remove(id);
}
