/*
 * Drives the child by a behaviour tree whose branches are tried in order of urgency: tiredness,
 * return to the mother, flight, fight, fetching and roaming. KangarooSpawnerController must call
 * SetupKangarooMother right after adding the component, because the update and the tree read
 * _mother; later it hands out enemies and items as targets. FixedUpdateLoop adds the limits on
 * distance and time. The carried item has no field of its own but is looked up in the inventory,
 * where _isFighting tells the child's spear from an item.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Controls the kangaroo's child. It fetches items, attacks enemies, and returns to the pouch when it is badly hurt.</summary>
/// <remarks>It carries one item at a time and cannot fight meanwhile.</remarks>
[Reusable]
public sealed partial class KangarooChildBotController : MinionBotController, IFetcher
{
    private const float TreeTime = 0.1f;
    private const float FarFromMother = 20;
    private const float BesideMother = 2;
    private const float BesideBarrel = 1.5f;
    private const float ReachOfSpear = 2.5f;
    private const float RoamingRadius = 10;
    private const float BehindMother = 3;
    private const int TicksToNoticeEnemy = 20;
    private const int TicksToNoticeThing = 4;
    private const int LongestWayHome = 200;
    private const int LongestTiredWayHome = 100;

    /// <summary>Milliseconds for which the object still exists after the child has left, because other objects may still refer to it.</summary>
    private const int MillisecondsUntilGone = 4000;

    private KangarooSpawnerController _mother = null!;
    /// <summary>
    /// Tick from which the time limit for the way home counts, or -1 while the child is not going
    /// home.
    /// </summary>
    private int _homewardTick = -1;
    /// <summary>
    /// True while the first weapon slot belongs to the child's own spear, so that FindCarried skips
    /// it.
    /// </summary>
    private bool _isFighting;
    private bool _isTired;

    /// <summary>The item that the child was sent to fetch.</summary>
    public DroppableController? DroppableTarget { get; private set; }

    public bool HasADroppableTarget => DroppableTarget.Exists();

    /// <summary>
    /// The mother counts ticks towards the next job only while this is true.
    /// </summary>
    public bool IsIdle => !Follows && !HasADroppableTarget && !IsGoingHome && Carried.Skill == null;

    private bool IsGoingHome => _homewardTick >= 0;

    /// <summary>True if the mother is too far away for the child to continue its task.</summary>
    private bool IsAstray => DistanceTo(_mother.Transform.Position) >= _mother.Radius;

    private (InventorySlotType Slot, SkillProfile? Skill) Carried => FindCarried(except: null);

    public void SetupKangarooMother(KangarooSpawnerController mother) => _mother = mother;

    public bool IsChildOfMother(Players.PlayerController mother) => Player.ParentNetId == mother.NetId;

    public void SetupTargetPlayer(HealthController target)
    {
        // A repeated order for the same enemy ends here, so that the reaction time does not start
        // again.
        if (IsGoingHome || (Follows && Enemy == target))
            return;

        // Before a new fight _isFighting is still false, so an item in the first weapon slot is
        // found too and makes room for the spear.
        Drop();
        DroppableTarget = null;
        ReactionTimeTicks = 0;
        Follow(target);
        if (_isFighting)
            return;

        _isFighting = true;
        var skills = GameCore.Config.SkillsConfig;
        var (subCategory, ability) = skills.GetSubcategories(SkillCategory.Spear)[0];
        Inventory.AddSkill(skills.GetSkillObject(SkillCategory.Spear, subCategory, ability).GetSharedProfile(SkillRarity.Uncommon)!, out _);
    }

    public void SetupTargetDroppable(DroppableController target)
    {
        // Also stops following an enemy; otherwise the fight branch, which comes earlier in the
        // tree, would take precedence over fetching.
        PutSpearAway();
        ReactionTimeTicks = 0;
        DroppableTarget = target;
    }

    /// <summary>Drops what the child carries and removes the child.</summary>
    public void DropAndLeave()
    {
        Drop();
        Leave();
    }

    public override void FixedUpdateLoop()
    {
        // Comes first because IsAstray and the tree read the mother's transform.
        if (!_mother.Exists())
        {
            DropAndLeave();
            return;
        }

        base.FixedUpdateLoop();
        // Leave clears Enabled, so a child that has already left skips these steps.
        if (Enabled && IsAstray)
        {
            Drop();
            PutSpearAway();
            DroppableTarget = null;
        }

        // With a homeward tick of 1000, a healthy child gives up at tick 1200 and a tired one at
        // tick 1100.
        if (Enabled && IsGoingHome && GameCore.Tick - _homewardTick >= (_isTired ? LongestTiredWayHome : LongestWayHome))
            DropAndLeave();
    }

    /// <summary>The probability of an attack: 1, so that the child always attacks.</summary>
    public override float GetAttackProb() => 1;

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Inventory.OnAddSkill += Grasp;
    }

    /// <summary>
    /// The first branch whose conditions hold wins, so the order is the priority. While a target is
    /// set but the reaction time has not passed, the inner condition fails and the child falls
    /// through to later branches, down to roaming. The flight branch may read DamageablePosition
    /// only because its condition has just found a hazard.
    /// </summary>
    protected override BehaviourTree CreateBehaviourTree() => new(
        TreeTime,
        static () => { },
        new SelectorNode(
            new ConditionNode(() => Health.CurrentHealth < 2, new ActionNode(Tire)),
            new ConditionNode(() => IsGoingHome || _mother.IsHiding || Carried.Skill != null || DistanceTo(_mother.Transform.Position) > FarFromMother, new ActionNode(GoToMother)),
            new CooldownNode(2, new ConditionNode(Hazards.CheckIfInDamageableRange, new ActionNode(() => Route.FleeFrom(Hazards.DamageablePosition!.Value)))),
            new ConditionNode(() => Follows, new ConditionNode(() => ReactionTimeTicks > TicksToNoticeEnemy, new ActionNode(Fight))),
            new ConditionNode(() => HasADroppableTarget, new ConditionNode(() => ReactionTimeTicks > TicksToNoticeThing, new ActionNode(Fetch))),
            new ActionNode(Roam)));

    protected override void Walk()
    {
        if (Path.HasPath && CanMove)
            Route.Step(Path.GetMoveDirection());
    }

    private void Fight()
    {
        // A dead or invalid enemy ends the fight, which frees the tree for the later branches.
        if (Enemy!.IsDead() || !IsAValidTarget(Enemy.SceneObject))
            PutSpearAway();
        else if (DistanceTo(Enemy.Transform.Position) > ReachOfSpear)
            Approach(Enemy.Transform.Position);
        else if (Inventory.CanUseSkill(InventorySlotType.FirstWeapon))
            Combat.AttackTarget(attackPlayer: !CheckTargetIsBot(Enemy.SceneObject));
    }

    private void Fetch()
    {
        var place = DroppableTarget!.Transform.Position;
        // A place that is already the target needs no new path check. If an item cannot be
        // reached, GoToMother clears it as the target.
        if (Path.IsSameTarget(place) || Path.CheckHasPath(place))
            Path.SetTarget(place);
        else
            GoToMother();
    }

    private void Roam()
    {
        if (Path.HasPath)
            return;

        Path.SetTarget(PhysicsHelper.GetRandomPointInPlane(_mother.Transform.Position, RoamingRadius, GameCore.GameRandom));
        // If the random point gave no path, the child heads for a place 3 units behind the mother.
        if (!Path.HasPath)
            Path.ForceTarget(_mother.Transform.Position - BehindMother * _mother.Transform.Forward);
    }

    /// <summary>Sends a badly hurt child home. It cannot be hurt on the way.</summary>
    private void Tire()
    {
        // The tree calls this again and again while health is below 2, but these steps must happen
        // once.
        if (!_isTired)
        {
            _isTired = true;
            Drop();
            GetComponent<Collider>()!.Enabled = false;
            _mother.ShowTired(Player.NetId);
        }

        GoToMother();
    }

    /// <summary>
    /// Runs repeatedly until the child is less than 2 units from its goal, then hands over the item
    /// and either leaves or becomes free for another job.
    /// </summary>
    private void GoToMother()
    {
        PutSpearAway();
        DroppableTarget = null;
        // A barrel cannot be entered, so the child goes to a place beside it.
        var mother = _mother.Transform.Position + (_mother.IsHiding ? BesideBarrel * Vector3.UnitX : Vector3.Zero);
        if (DistanceTo(mother) >= BesideMother)
        {
            GoHome(PhysicsHelper.GetLanding(mother));
            return;
        }

        if (Carried is { Skill: { } skill } carried)
        {
            // Removed before the handover, so that child and mother do not both hold the item. The
            // slot goes along because the mother compares a weapon with her own in the same slot.
            Inventory.RemoveSkillInSlot(carried.Slot);
            _mother.Take(carried.Slot, skill);
        }

        _homewardTick = -1;
        // Tiredness outweighs hiding: a tired child costs the mother a cooldown before the next
        // one, while a healthy child that hides with her costs none.
        if (_isTired || _mother.IsHiding)
            Leave(isHiding: !_isTired);
    }

    /// <summary>Follows the mother while there is a path to her. Otherwise the child drops its item and leaves.</summary>
    private void GoHome(Vector3 place)
    {
        if (!Path.IsSameTarget(place) && !Path.CheckHasPath(place))
        {
            DropAndLeave();
            return;
        }

        // A healthy child outside the mother's radius restarts its time limit on each call, so its
        // 200 ticks count only once it is back inside. A tired child gets no restart, and one that
        // tires on the way keeps its earlier start.
        if (!IsGoingHome || (!_isTired && IsAstray))
            _homewardTick = GameCore.Tick;

        Path.SetTarget(place);
    }

    private void PutSpearAway()
    {
        Follow(null);
        // Outside a fight the first weapon slot may hold a carried item, which the removal below
        // would delete.
        if (!_isFighting)
            return;

        _isFighting = false;
        Inventory.RemoveSkillInSlot(InventorySlotType.FirstWeapon);
    }

    /// <summary>Drops the previous item when the child picks up another one.</summary>
    private void Grasp(SceneObject child, SkillProfile? skill)
    {
        if (skill != null)
            Drop(except: skill);
    }

    private void Drop(SkillProfile? except = null)
    {
        if (FindCarried(except) is not { Skill: { } skill } carried)
            return;

        Inventory.RemoveSkillInSlot(carried.Slot);
        DroppableSpawner.Drop(skill, Transform.Position, DropOrigin.Death);
    }

    /// <summary>Finds the carried item. The child's own spear does not count.</summary>
    private (InventorySlotType Slot, SkillProfile? Skill) FindCarried(SkillProfile? except)
    {
        // Relies on the order of the enum from the first weapon to the second med-kit and returns
        // the first match. With no match, the default result has a null Skill, which callers test
        // for.
        for (var slot = InventorySlotType.FirstWeapon; slot <= InventorySlotType.SecondMedKit; slot++)
        {
            if (!(slot == InventorySlotType.FirstWeapon && _isFighting) && Inventory.GetSkillInSlot(slot) is { } skill && skill != except)
                return (slot, skill);
        }

        return default;
    }

    private void Leave(bool isHiding = false)
    {
        // Makes a second call harmless, so the mother is told only once.
        if (!Enabled)
            return;

        Enabled = false;
        GameCore.TeamManager?.RemovePlayer(Player.NetId);
        if (_mother.Exists())
            _mother.Forget(this, isHiding);

        ServerSpawnController.UnSpawn(SceneObject, _mother.Exists() ? MillisecondsUntilGone : 1);
    }
}
