/*
 * Keeps one preferred target for the skill in a slot and tells the owning player about it. On the
 * server, FixedUpdateLoop runs Search, which asks TargetCalculator and passes changes to Highlight
 * or ResetTarget. These store the choice and send a message to the owner, where the ISnapHint
 * components of the object are told. Aiming and death suspend the search, and GetTarget hands the
 * stored choice to the skill.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Continuously searches for the target that a skill of its player would choose, and highlights it.</summary>
/// <remarks>The server chooses. The choice does not change while the player aims.</remarks>
public sealed partial class SnapHintController : GameNetworkBehaviour, IGameFixedUpdateObserver, IAimWeapon, ISkill, IHealth
{
    [Dependency] private partial TargetCalculator Targets { get; }

    private const int SkillUsedDelayMillis = 500;
    private const float HalfTurn = 180;

    /// <summary>
    /// Reused by GetTarget for its result, so a caller must finish with the list before the next
    /// call overwrites it.
    /// </summary>
    private readonly List<Collider> _targets = [];

    /// <summary>The angle in degrees for skills without one.</summary>
    [Field] private float _focusAngle;

    /// <summary>The offset from the player to the centre of the search.</summary>
    [Field] private Vector3 _offset;
    [Field] private TargetFilterOptions _targetFilterOptions = null!;
    [Field] private SkillPriorityOptions? _skillPriorityOptions;
    [Field] private InventorySlotType _slotType = InventorySlotType.Special;
    [Field] private bool _runOnUpdate = true;

    /// <summary>Whether no target is highlighted while the skill is on cooldown.</summary>
    [Field] private bool _hideOnCooldown;
    [Field] private bool _hideTargetsOutofFocus;
    [Field] private bool _ignoreFocus;
    [Field] private bool _prioritizeLowHealth;

    private PlayerController _player = null!;
    private GameInventoryController _inventory = null!;
    private Collider? _currentTarget;
    private SkillCategory _lastAimCategory;
    /// <summary>
    /// The last tick at which a late aim message is still ignored, not the tick of the shot itself.
    /// </summary>
    private int _skillUsedTick;
    /// <summary>
    /// Kept apart from _currentTarget, because a destroyed collider no longer counts as existing
    /// although the owner still has to be told to hide the highlight.
    /// </summary>
    private bool _isHighlighted;
    private bool _isAiming;
    private bool _isDead;

    /// <summary>The chosen target, in a list; null for none.</summary>
    /// <param name="clearTarget">Whether the skill uses the target now, so that the choice ends.</param>
    public List<Collider>? GetTarget(bool clearTarget)
    {
        if (!_currentTarget.Exists())
            return null;

        _targets.Clear();
        _targets.Add(_currentTarget);
        // This clears the stored choice but not the list, so the caller still receives the target.
        if (clearTarget)
            ResetTarget();

        return _targets;
    }

    public void FixedUpdateLoop()
    {
        if (IsServer && _runOnUpdate && !_isDead && !_isAiming && _inventory.GetSkillInSlot(_slotType) is { } skill && GetComponent<MovementController>() is { } movement)
            Search(skill, movement.LastDirectionInput.ToVector3());
    }

    public void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        // The message of an aim may arrive after that of the shot which ended it.
        if (!IsServer || (!_isAiming && skillProfile.Category == _lastAimCategory && Tick <= _skillUsedTick))
            return;

        _isAiming = true;
        _lastAimCategory = skillProfile.Category;
        // Aiming another skill removes the highlight. As the search rests during an aim, it stays
        // away until the aim ends.
        if (_inventory.GetSkillInSlot(_slotType) is { } skill && skill.Category != skillProfile.Category)
            ResetTarget();
    }

    public void StopAimRotationImmediately() => StopAiming();

    public void StopAimRotation() => StopAiming();

    public void HideDynamicAim(SkillProfile skillProfile) => StopAiming();

    public void HideGenericAim(SkillProfile skillProfile) => StopAiming();

    public void DraggedAimToCenter(SkillProfile skillProfile)
    {
        // Unlike the other ways to stop an aim, this one also drops the choice. The next fixed
        // update may find a target again.
        ResetTarget();
        StopAiming();
    }

    /// <summary>
    /// The aimed category is kept, because UpdateAimRotation compares it to recognise late messages
    /// during the next 500 milliseconds. StopAiming resets it to None and so ends that check for
    /// real categories.
    /// </summary>
    public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick) =>
        (_isAiming, _skillUsedTick) = (false, Tick + ToTicks(SkillUsedDelayMillis));

    void IHealth.OnFall() => Fall();

    void IHealth.OnRevive() => _isDead = false;

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
    }

    [TargetCall] private partial void TargetRpcShowHighlight(NetworkConnection connection, uint target);

    [TargetCall] private partial void TargetRpcHideHighlight(NetworkConnection connection);

    private void Search(SkillProfile skill, Vector3 direction)
    {
        if ((_hideOnCooldown && !_inventory.CanUseSkill(_slotType)) || GetComponent<VisibilityController>() is { IsBlind: true })
        {
            ResetTarget();
            return;
        }

        // The angle of the skill takes precedence, and the field of this component serves only
        // skills that carry none.
        var focus = skill.SkillData.TryGet(NetworkDataType.Angle, out short angle) ? angle : _focusAngle;
        var range = skill.SkillData.Get<float>(NetworkDataType.Range);
        var target = Targets.Find(new TargetSearch(
            _player,
            _targetFilterOptions,
            Transform.Position + _offset,
            direction,
            range,
            focus,
            _skillPriorityOptions,
            UsePlayerPosition: true,
            _ignoreFocus,
            _prioritizeLowHealth));
        // With priorities set, the calculator may return a target outside the focus, which is why
        // the focus is tested again here. An unchanged target falls through both branches, so no
        // message is repeated each tick.
        if (!target.Exists() || (_hideTargetsOutofFocus && IsOutOfFocus(target, direction, focus)))
            ResetTarget();
        else if (target != _currentTarget)
            Highlight(target);
    }

    /// <summary>
    /// The focus value is mapped linearly to a dot product, so it is not the true opening angle. A
    /// focus of 60 demands at least 1 - 60 / 180 = 0.667, about 48 degrees to either side, and 180
    /// demands 0, a quarter turn to either side. TargetCalculator uses the same formula, but here
    /// the height is left out.
    /// </summary>
    private bool IsOutOfFocus(Collider target, Vector3 direction, float focus) =>
        Vector3.Dot(direction, ((target.Transform.Position - Transform.Position) with { Y = 0 }).ToDirection()) < 1 - focus / HalfTurn;

    private void Highlight(Collider target)
    {
        (_currentTarget, _isHighlighted) = (target, true);
        // Without a ready connection or a network identity only the message is skipped. The choice
        // is already stored, so GetTarget still returns it.
        if (Connection is { IsReady: true } owner && target.GetComponent<NetworkIdentity>() is { } identity)
            TargetRpcShowHighlight(owner, identity.NetId);
    }

    private void ResetTarget()
    {
        if (!IsServer || !_isHighlighted)
            return;

        (_currentTarget, _isHighlighted) = (null, false);
        if (Connection is { IsReady: true } owner)
            TargetRpcHideHighlight(owner);
    }

    private void StopAiming() => (_isAiming, _lastAimCategory) = (false, SkillCategory.None);

    /// <summary>Removes the highlight at once. The player's own client does not wait for the server's message.</summary>
    private void Fall()
    {
        // Set before the reset and kept until OnRevive, so that the next fixed update does not
        // choose a target for a dead player.
        _isDead = true;
        ResetTarget();
        OnTargetRpcHideHighlight();
    }

    private void OnTargetRpcShowHighlight(uint target)
    {
        var found = GameNetworkHelper.GetObjectFromNetIdValue(target);
        // The target may be unknown on this client. The hints then keep their previous state.
        if (!found.Exists())
            return;

        foreach (var hint in SceneObject.Each<ISnapHint>())
            hint.OnTargetChange(found, SceneObject, _slotType);
    }

    private void OnTargetRpcHideHighlight()
    {
        foreach (var hint in SceneObject.Each<ISnapHint>())
            hint.OnHintReset(_slotType);
    }
}
