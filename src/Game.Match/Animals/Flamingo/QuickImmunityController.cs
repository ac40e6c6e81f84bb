/*
 * Runs the dance as a state held in the synced IsSpecialActive. On the server, ActivateImmunity
 * notes the start and end ticks, locks movement, forces visibility and notifies observers;
 * DeactivateImmunity undoes this and sets the cooldown. The end comes from the tick loop,
 * OnPlayerShot, a fall or a call from outside, whichever is first. These methods and
 * OnIsSpecialActiveChanging set the flag before they call TakeEffect, because it derives the layer
 * and the sight radius from that flag.
 */
using Engine.Network;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Lets the flamingo dodge all attacks for a moment while it dances on the spot.</summary>
public sealed partial class QuickImmunityController : GameNetworkBehaviour, IGameFixedUpdateObserver, IShootable, IDodgeable, IDynamicSkill, IHealth
{
    [Dependency] private static partial LayerNames LayerNames { get; }

    public const string Special = "Immunity";

    /// <summary>Maximum number of ticks by which an input may be ahead of the server.</summary>
    private const int MostTicksAhead = 2;

    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;
    private VisibilityController _visibility = null!;
    private InertiaController? _inertia;
    private int _inputTick;
    private int _endTick;

    [Sync] public partial bool IsSpecialActive { get; private set; }

    /// <summary>Returns the cooldown in ticks for a dance of this many ticks.</summary>
    public static int GetTicksCooldownBasedOnTimePassed(int ticksPassed) => Math.Max(2 * ticksPassed, GameConstants.TicksPerSecond);

    public bool CanDodge() => IsSpecialActive;

    public bool InUse() => IsSpecialActive;

    /// <summary>On the server, starts the dance.</summary>
    public void ActivateImmunity(SpecialGameInput input, int ticks)
    {
        if (!ServerOnly() || IsSpecialActive)
            return;

        // These observers are told before the flag changes, so they still read IsSpecialActive as
        // false; the IQuickImmunity observers further down read it as true.
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special)!, input);

        // The cooldown is counted from this tick, so an input from far ahead must not shorten it:
        // at server tick 100, an input for tick 105 counts as 102. An earlier input tick is kept
        // as it is.
        _inputTick = Math.Min(input.InputTick, Tick + MostTicksAhead);
        _endTick = Tick + ticks;
        _movement.LockMovement(LockOrigin.QuickImmunitySpecial, ticks, int.MaxValue);
        _visibility.ForceVisibility(true);
        if (_inertia.Exists())
            _inertia.SetAffectedByInertia(false);

        IsSpecialActive = true;
        TakeEffect();
        foreach (var observer in SceneObject.Each<IQuickImmunity>())
            observer.OnStartQuickImmunity();
    }

    /// <summary>On the server, ends the dance if there is one. A shorter dance has a shorter cooldown.</summary>
    public void DeactivateImmunity()
    {
        if (!IsServer || !IsSpecialActive)
            return;

        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.QuickImmunitySpecial, 0);

        _visibility.ForceVisibility(false);
        if (_inertia.Exists())
            _inertia.SetAffectedByInertia(true);

        // With an input tick of 102 and an end at tick 130, 28 ticks have passed and the cooldown
        // is 56 ticks, or one second if that is longer. The lower bound also covers a dance that
        // ends before its input tick, where the difference is negative.
        _inventory.SetSpecialReadyAfter(GetTicksCooldownBasedOnTimePassed(Tick - _inputTick));
        IsSpecialActive = false;
        TakeEffect();
        // A flamingo that died during the dance is unlocked above but not returned to the ground.
        if (_movement.Exists() && !_health.IsDead())
            _movement.ReturnToGround();

        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special), "");
        foreach (var observer in SceneObject.Each<IQuickImmunity>())
            observer.OnEndQuickImmunity();
    }

    public void FixedUpdateLoop()
    {
        // A dance of 30 ticks started at tick 100 has 130 as its end tick and is ended by the
        // update at tick 131. Later updates call this again without effect, because no dance is
        // active.
        if (Tick > _endTick)
            DeactivateImmunity();
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => DeactivateImmunity();

    void IHealth.OnFall() => DeactivateImmunity();

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _visibility = GetComponent<VisibilityController>()!;
        _inertia = GetComponent<InertiaController>();
    }

    /// <summary>
    /// If the flag is already true at the start, the dance has to be shown from here, because
    /// OnIsSpecialActiveChanging ignores a value equal to the current one.
    /// </summary>
    protected override void StartCallback()
    {
        TakeEffect();
        if (IsSpecialActive)
            SceneObject.StartSpecial(new SpecialProperties(Special));
    }

    private void OnIsSpecialActiveChanging(bool isActive)
    {
        if (isActive == IsSpecialActive)
            return;

        IsSpecialActive = isActive;
        TakeEffect();
        if (isActive)
            SceneObject.StartSpecial(new SpecialProperties(Special));
        else
            SceneObject.StopSpecial(new SpecialProperties(Special));
    }

    /// <summary>Moves the flamingo to the layer that attacks pass through, or back, and adapts how far it sees.</summary>
    private void TakeEffect()
    {
        // The layer is changed back only if it is still the dodge layer, so a layer set elsewhere
        // in the meantime survives. A dead flamingo goes to the default layer instead of the
        // player layer.
        var dodging = LayerNames.Find("Dodge");
        if (IsSpecialActive)
            SceneObject.Layer = dodging;
        else if (SceneObject.Layer == dodging)
            SceneObject.Layer = LayerNames.Find(_health.IsDead() ? "Default" : "Player");

        // Without a dance, or without a skill in the special slot, the radius falls back to the
        // ordinary one for grass, so the flamingo's entry stays present and gives no extra range.
        var radius = IsSpecialActive && _inventory.GetSkillInSlot(InventorySlotType.Special) is { } skill
            ? skill.SkillData.Get<float>(NetworkDataType.Radius)
            : _visibility.GetRawVisibilityRadius(VisibilityType.Grass);
        _visibility.InsertOrUpdateRadiusOfType(VisibilityType.FlamingoSpecial, radius);
    }
}
