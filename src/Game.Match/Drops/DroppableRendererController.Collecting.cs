using Engine.Input;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tutorials;

namespace Game.Match.Drops;

/// <remarks>The ring shows the client's estimate. The server may be slightly ahead or behind, which the player's latency compensates.</remarks>
public partial class DroppableRendererController
{
    [Dependency] private partial InputState Devices { get; }

    private const int MostExamined = 10;

    /// <summary>
    /// Waiting time from which on a text tells the player to stay, in ticks. Most items take less, so players would otherwise walk on.
    /// </summary>
    private const int LongTicks = 5 * GameConstants.TicksPerSecond / 2;

    /// <summary>Ticks that a newcomer has to stay before the text appears, so that it does not flash up while running across an item.</summary>
    private const int TicksBeforeText = 3 * GameConstants.TicksPerSecond / 10;

    private readonly CollisionData[] _collisions = new CollisionData[MostExamined];
    private bool _isBeingCollected;
    private bool _isLoadingCircle;
    private bool _isDenyActive;

    /// <summary>Remaining ticks until the player on this client gets the item.</summary>
    private int _ticksToStay;

    private void UpdateCollecting(SkillProfile skill, GameInventoryController inventory)
    {
        var isShown = false;
        var count = _droppableController.IsGone ? 0 : _collisionTriggerController.GetAllInsiderColliderNonAlloc(_collisions, GameplayHelper.PlayerMask);
        foreach (var (entryTick, collider) in _collisions.AsSpan(0, count))
        {
            // Only actions of the player on this client and of their minions are shown.
            if (collider.SceneObject.Tag == DroppableController.IgnoreLogicTag || collider.GetComponent<PlayerLatencyController>() is not { } latency)
                continue;

            if (collider.SceneObject == inventory.SceneObject)
                isShown |= ShowOwn(skill, inventory, collider, entryTick, latency.TicksLatency);
            else if (!isShown && IsOwnChild(collider, inventory) && CanCollect(skill, inventory, collider))
                isShown = ShowRing(skill, collider.GetComponent<GameInventoryController>()!, entryTick, latency.TicksLatency);
        }

        if (!isShown)
        {
            if (_isLoadingCircle && HasGoneOn(inventory) && Titles.TeachesToStay())
                Renderer!.Advise(TellToStay(inventory.GetDroppableTicksToCollect(skill, _droppableController.DropOrigin, _droppableController.DropOriginPlayerId)));

            Renderer!.HideCircleLoading();
            Renderer.HideDenyIcon();
            Renderer.IsMeant = _isLoadingCircle = _isDenyActive = false;
        }

        if (_isLoadingCircle != _isBeingCollected)
            TellOfCollecting(_isLoadingCircle);
    }

    /// <summary>Returns false if the player currently needs neither the ring nor the sign.</summary>
    private bool ShowOwn(SkillProfile skill, GameInventoryController inventory, Collider collider, int entryTick, int latency)
    {
        var awaited = inventory.AwaitedDroppable;
        Renderer!.IsMeant = awaited == 0 ? Titles.IsNearest(Renderer, inventory.Transform.Position) : awaited == _droppableController.NetId;
        if (CanCollect(skill, inventory, collider))
        {
            if (_isDenyActive)
            {
                _isDenyActive = false;
                Renderer.HideDenyIcon();
                _collisionTriggerController.ResetCollider(collider);
                return true;
            }

            return ShowRing(skill, inventory, entryTick, latency);
        }

        if (_isLoadingCircle)
        {
            _isLoadingCircle = false;
            _collisionTriggerController.ResetCollider(collider);
            Renderer.HideCircleLoading();
            return false;
        }

        // Only the nearest item shows its reason, because several items could give different ones.
        _isDenyActive = true;
        if (Renderer.IsMeant && IsPlayed(inventory) && entryTick + GameConstants.TicksToShowDenyIcon - GameCore.Tick < 1)
            Renderer.ShowDenyIcon(Localize(FindObstacle(skill, inventory), Renderer.Title) + TellOfExchange(skill, inventory));
        else
            Renderer.HideDenyIcon();

        return true;
    }

    private static string FindObstacle(SkillProfile skill, GameInventoryController inventory) =>
        !inventory.SupportsCategory(skill.Category) ? "pick_up_not_for_animal"
        : !skill.SkillData.Get<bool>(NetworkDataType.OverrideInventory) ? "pick_up_no_room"
        : inventory.GetAnySkillProfile(skill.Category)?.Skill.Rarity > skill.Rarity ? "pick_up_worse"
        : "pick_up_no_better";

    /// <summary>Returns a second line with the key that takes the item by exchange; empty if that is not possible.</summary>
    private string TellOfExchange(SkillProfile skill, GameInventoryController inventory) =>
        ExchangeKey.NameOn(Devices) is { } key && inventory.GetSlotsWithCategory(skill.Category).Exists(inventory.InventoryPossibleExchange)
            ? $"\n{Localize("pick_up_exchange_key", key)}"
            : "";

    private static bool IsOwnChild(Collider collider, GameInventoryController inventory) =>
        inventory.GetComponent<IFetcherOwner>() is { } owner && collider.GetComponent<PlayerController>() is { } child && owner.Owns(child);

    private bool ShowRing(SkillProfile skill, GameInventoryController collector, int entryTick, int latency)
    {
        _isLoadingCircle = true;
        var total = CollectTicks(collector.GetDroppableTicksToCollect(skill, _droppableController.DropOrigin, _droppableController.DropOriginPlayerId), latency);
        var remaining = Math.Max(total + entryTick - GameCore.Tick, 0);

        // The text is not shown if a minion collects the item or the player only watches. It
        // is shown for long waits and to new players, who do not know that they have to stay.
        var isOwn = IsPlayed(collector);
        var isNews = isOwn && (total > LongTicks || Renderer!.Advice != null || (MatchLesson.IsNewcomer && total - remaining >= TicksBeforeText));
        _ticksToStay = isOwn ? remaining : 0;
        Renderer!.ShowCircleLoading(
            GameCore.Config.SkillsConfig.GetRarityColor(SkillRarity.None), 1 - remaining / (float)total, isNews ? TellToStay(remaining) : Renderer.Title);
        return true;
    }

    /// <summary>True if the player on this client controls this animal and does not only watch it.</summary>
    private bool IsPlayed(GameInventoryController inventory) => MainPlayer.InventoryHolder is { IsLocal: true } holder && holder.Behaviour == inventory;

    private string TellToStay(int ticks) => Localize("pick_up_stay", Renderer!.Title, Math.Max((ticks + GameConstants.TicksPerSecond - 1) / GameConstants.TicksPerSecond, 1));

    /// <summary>
    /// True if the player left the item on purpose. False if it was one of several, another player was faster, or the player has died.
    /// </summary>
    private bool HasGoneOn(GameInventoryController inventory) =>
        Renderer!.IsMeant && _ticksToStay > 0 && _ignoreCircleLoadingTime <= 0 && !_droppableController.IsGone && !IsDead(inventory);

    private static bool IsDead(Component player) => player.GetComponent<HealthController>() is { } health && health.IsDead();

    private bool CanCollect(SkillProfile skill, GameInventoryController inventory, Collider collider) =>
        _ignoreCircleLoadingTime <= 0
        && !IsDead(collider)
        && (inventory.HasFreeSlotOfCategory(skill.Category)
            || (skill.SkillData.Get<bool>(NetworkDataType.OverrideInventory) && inventory.SupportsCategory(skill.Category) && inventory.CheckRaritySlot(skill, droppable: _droppableController.NetId)));

    /// <summary>Returns the ticks in which the ring fills.</summary>
    private static int CollectTicks(int ticks, int latency) => Math.Max(1, ticks + (latency == 0 ? -1 : Math.Min(latency, 4) - 2));

    private void TellOfCollecting(bool isCollecting)
    {
        _isBeingCollected = isCollecting;
        foreach (var listener in GetComponents<IDroppableLoading>())
        {
            if (isCollecting)
                listener.OnCircleStartLoading();
            else
                listener.OnCircleEndLoading();
        }
    }
}
