/*
 * Creates, updates and removes the local picture of a dropped item. It appears once the item is
 * initialized and in view, either in a later frame or at once if a throw is already waiting. While
 * a renderer exists, UpdateLoop compares the item with the main player's inventory every frame,
 * then handles collecting and has the titles arranged. _skillProfile must describe what the
 * current renderer shows, because the factory needs those values to swap it or take it back.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Collections;

namespace Game.Match.Drops;

/// <summary>Shows an item to the player on this client, depending on how useful it is for them.</summary>
[Shows<DroppableController>]
public sealed partial class DroppableRendererController : BaseRendererController<DroppableRenderer>, IDroppable, IGameUpdateObserver
{
    [Dependency] private partial SceneObjectFactory Factory { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }
    [Dependency] private partial DroppableTitles Titles { get; }

    /// <summary>
    /// OnPlayerDrop starts a countdown with this value, and UpdateLoop runs it down by the frame
    /// time, also below zero.
    /// </summary>
    private const float ThrowSeconds = 0.4f;

    private DroppableController _droppableController = null!;
    private CollisionTriggerController _collisionTriggerController = null!;
    private SkillProfile? _skillProfile;
    /// <summary>
    /// True while a throw has been reported but no renderer existed to play it; the two positions
    /// below keep its path until Appear replays it.
    /// </summary>
    private bool _animDrop;
    private Vector3 _lastPosition;
    private Vector3 _newPosition;
    private float _ignoreCircleLoadingTime;

    /// <summary>The frame in which the item has started. It appears in the next one, because the call that lets it fly from its last owner comes afterwards.</summary>
    private int? _firstFrame;

    /// <summary>Called when the item has changed. The same renderer can show another rarity, but not another model.</summary>
    public void OnChangeSkillProfile()
    {
        if (!Initialized || !_localVisibility || _droppableController.SkillProfile is not { } skill)
            return;

        var before = _skillProfile;
        // A rebuild must destroy first, while _skillProfile still holds the old values that the
        // factory gets back; ShowSkill then overwrites them.
        if (before == null || !Renderer.Exists() || !HasSameModel(before, skill))
        {
            DestroyRenderer();
            ShowSkill(skill);
        }
        else if (before.Rarity != skill.Rarity)
        {
            // Stored with the swap, so that a later DestroyRenderer returns the renderer under its
            // new rarity.
            _skillProfile = skill;
            Factory.SwapDroppableRenderer(
                Renderer, before.Rarity, skill.Category, skill.SubCategory, skill.Rarity, skill.AbilityGraphId, DropOrigin.SwapWeapon);
        }
    }

    public void OnPlayerDrop(Vector3 newPosition, Vector3 lastPosition)
    {
        (_newPosition, _lastPosition) = (newPosition, lastPosition);
        if (!Renderer.Exists())
        {
            // Without a renderer the throw is only remembered. Appear calls this method again once
            // it has created one.
            _animDrop = true;
            return;
        }

        _ignoreCircleLoadingTime = ThrowSeconds;
        Renderer.HideCircleLoading();
        Renderer.ShowPlayerDropAnim(newPosition, lastPosition);
    }

    public void OnMoveDrop(Vector3 newPosition, Vector3 lastPosition)
    {
    }

    public override void DestroyRenderer()
    {
        // Also cancels an appearance that is still pending. An item that leaves the view before
        // its first picture is then shown by OnChangeVisibility when it returns.
        _firstFrame = null;
        if (!Renderer.Exists() || _skillProfile is not { } skill)
            return;

        var renderer = Renderer;
        Renderer = null;
        renderer.ResetState();
        Factory.DestroyDroppableRenderer(renderer, skill.Category, skill.SubCategory, skill.Rarity, skill.AbilityGraphId);
    }

    public void UpdateLoop()
    {
        // False in the frame that set _firstFrame, true from the next one on. Appear clears the
        // field, so this runs once per initialization.
        if (_firstFrame is { } first && first != Runtime.Current.Time.FrameCount)
            Appear();

        if (!Renderer.Exists() || _skillProfile is not { } skill)
            return;

        _ignoreCircleLoadingTime -= Runtime.Current.Time.Delta;
        var inventory = MainPlayer.InventoryHolder.Behaviour;
        // Without an inventory there is nothing to compare the item with, so its value, collecting
        // and titles stay untouched.
        if (!inventory.Exists())
        {
            Renderer.HideCircleLoading();
            return;
        }

        _droppableController.UpdateClient();
        ShowValue(skill, inventory);
        UpdateCollecting(skill, inventory);
        // Each shown item makes this call, but the first one in a frame arranges the titles of all
        // items.
        Titles.Arrange(inventory.SceneObject.FindDrawnPlace().Position);
    }

    protected override void AwakeCallback()
    {
        _droppableController = GetComponent<DroppableController>()!;
        _droppableController.AddStartHandler(Initialize);
        _droppableController.OnChangeIsInsideBuildingState += RefreshInsideBuildingState;
        _collisionTriggerController = GetComponent<CollisionTriggerController>()!;
    }

    protected override void OnInitialized()
    {
        // If the throw was reported before initialization, its path is known and there is no need
        // to wait a frame.
        if (_animDrop)
            Appear();
        else
            _firstFrame = Runtime.Current.Time.FrameCount;
    }

    /// <summary>Only items in the player's view have a renderer, because an arena contains many.</summary>
    protected override void OnChangeVisibility(bool visible)
    {
        if (!visible)
            DestroyRenderer();
        else if (Initialized && !Renderer.Exists() && _droppableController.SkillProfile is { } skill)
            ShowSkill(skill);

        // Before initialization a waiting throw is kept for Appear. Afterwards it is dropped, so
        // an item that comes into view later does not replay an old flight.
        _animDrop &= !Initialized;
    }

    protected override void OnDestroy()
    {
        // Ends a collecting still in progress before the component goes, so that listeners are not
        // left with a start without an end.
        if (_isBeingCollected)
            TellOfCollecting(false);

        base.OnDestroy();
    }

    /// <summary>
    /// Rarity matters only when exactly one of the two is Unique. Rare to Epic keeps the model and
    /// only swaps it, while Epic to Unique needs a new renderer.
    /// </summary>
    private static bool HasSameModel(SkillProfile one, SkillProfile other) =>
        one.Category == other.Category && one.SubCategory == other.SubCategory
        && (one.Rarity == other.Rarity || (one.Rarity != SkillRarity.Unique && other.Rarity != SkillRarity.Unique));

    private void Appear()
    {
        _firstFrame = null;
        // The item may have left the view, been shown by OnChangeVisibility or have no skill by
        // now; a second renderer must not be created.
        if (!_localVisibility || Renderer.Exists() || _droppableController.SkillProfile is not { } skill)
            return;

        ShowSkill(skill);
        if (!_animDrop)
            return;

        _animDrop = false;
        OnPlayerDrop(_newPosition, _lastPosition);
    }

    private void ShowSkill(SkillProfile skill)
    {
        _skillProfile = skill;
        Renderer = Factory.CreateDroppableRenderer(
            skill.Category, skill.SubCategory, skill.Rarity, skill.AbilityGraphId, _droppableController.DropOrigin);
        // The event reports only changes, so a new renderer has to be given the current state
        // here.
        RefreshInsideBuildingState(_droppableController.IsInsideBuilding);
    }

    private void RefreshInsideBuildingState(bool inside)
    {
        if (Renderer.Exists())
            Renderer.SetXRay(!inside);
    }

    private void ShowValue(SkillProfile skill, GameInventoryController inventory)
    {
        var viewer = MainPlayer.VisibilityHolder.Behaviour;
        var isHidden = viewer.Exists() && VisibilityController.IsAffectedByBlindness(viewer, Transform);
        var held = inventory.GetAnySkillProfile(skill.Category)?.Skill.Rarity ?? SkillRarity.None;
        // Useful means a free slot or a higher rarity than the one held. With no free slot and a
        // Rare weapon, an Epic one is useful but another Rare one is not. Holding nothing of the
        // category counts as None.
        var isUseful = inventory.HasFreeSlotOfCategory(skill.Category) || held < skill.Rarity;
        // Consumables and med kits stay welcome even when they are not useful by slot or rarity.
        var isWelcome = isUseful || skill.Category is SkillCategory.Consumable or SkillCategory.MedKit;
        Renderer!.CanHold = inventory.SupportsCategory(skill.Category);
        Renderer.UpdateLocalSkillValue(
            isWelcome && !isHidden,
            isWelcome,
            isWelcome,
            inventory.HasSkillInSlot(InventorySlotType.FirstMedKit) && inventory.HasSkillInSlot(InventorySlotType.SecondMedKit),
            inventory.HasSkillInSlot(InventorySlotType.FirstConsumable) && inventory.HasSkillInSlot(InventorySlotType.SecondConsumable),
            isHidden);
        // Stricter than isUseful: the category must also be supported and the item outside a
        // building. DroppableTitles.Useful lists items by this flag.
        Renderer.IsUseful = Renderer.CanHold && isUseful && !_droppableController.IsInsideBuilding;
        if (Renderer.CanHold)
            return;

        // Comes after UpdateLocalSkillValue, so that it has the last word for an item the player
        // cannot hold.
        Renderer.DisableAllFeedBacks();
        if (isHidden)
            Renderer.SetOpacity(0);
    }
}
