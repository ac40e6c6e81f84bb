/*
 * Turns a tap without a direction into the inputs of a complete aimed use. The public Use gets its
 * direction from FindDirection, which searches the physics world around the player through
 * FindNearestTarget, with IsTarget as the filter. It then adds inputs that show and hide the aim,
 * depending on the skill, and leaves the shot itself to the private Use. Aim-shoot skills end
 * earlier, with a pair of inputs of their own.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Input;

/// <summary>Aims for players who tap without aiming, and for bots.</summary>
[Reusable]
internal sealed partial class AutoAim(GameInputController player)
{
    /// <summary>Ticks for which an automatic aim is shown.</summary>
    private const short TicksAimed = 5;

    private const int TicksBeforeShot = TicksAimed - 1;
    /// <summary>
    /// The search goes a little past the reach, so an opponent just outside it still sets the
    /// direction.
    /// </summary>
    private const float ReachMargin = 5;
    private const string IgnoredTag = "IgnoreLogic";

    /// <summary>
    /// Reused by the searches to avoid a new list for each; it is empty between them.
    /// </summary>
    private readonly List<Collider> _nearby = [];

    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial GameCore Core { get; }

    /// <summary>
    /// Finds the direction to the nearest visible opponent. Its length is the opponent's distance as a share of the skill's reach, up to 1.
    /// Without an opponent the player aims ahead.
    /// </summary>
    public Vector2 FindDirection(InventorySlotType slot)
    {
        if (player.GetComponent<GameInventoryController>() is not { } inventory || inventory.GetSkillInSlot(slot) is not { } skill)
            return player.Forward;

        var reach = skill.SkillData.Get<float>(NetworkDataType.Range) + skill.SkillData.Get<float>(NetworkDataType.Radius);
        // A reach of zero skips the search, which also keeps the division below from dividing by
        // zero.
        var target = reach > 0 ? FindNearestTarget(reach + ReachMargin) : null;
        if (!target.Exists())
            return player.Forward;

        // With a reach of 10, an opponent 4 away gives a length of 0.4; one 13 away gives 1.3,
        // which is cut to 1. Height counts here but is dropped from the result, so a target above
        // or below yields a shorter vector.
        var offset = (target.Transform.Position - player.Transform.Position) / reach;
        if (offset.Length() > 1)
            offset = Vector3.Normalize(offset);

        return new Vector2(offset.X, offset.Z);
    }

    /// <summary>Aims and uses the skill in a slot, with the same inputs as a player who aims by hand.</summary>
    public void Use(InventorySlotType slot, out Vector2 direction)
    {
        // Assigned before the checks, so the caller gets the direction ahead even if the slot is
        // empty and no input is added.
        direction = FindDirection(slot);
        if (player.GetComponent<GameInventoryController>() is not { } inventory || inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        if (inventory.IsAimShootSkill(slot))
        {
            player.AddInput(new AimShootGameInput(new AimedSlot(slot, direction), GameCore.Tick), sendToServer: true, serverValidation: false);
            player.AddInput(new AimShootCancelGameInput(slot, direction), sendToServer: true, serverValidation: false);
            return;
        }

        var delay = (short)inventory.GetSlotPossibleDelay(slot);
        if (inventory.IsDynamicAimSkill(slot))
        {
            // The random turn is written back to the direction, so the aim, the use and the caller
            // share one angle.
            direction = GeometryUtils.RandomAngle(skill.SkillData.Get<short>(NetworkDataType.Angle), direction, GameCore.GameRandom);
            player.AddInputInBuffer(new AimDynamicGameInput(new AimedSlot(slot, direction), GameCore.Tick, isDragging: true), sendToServer: true);
            // This hide tick is absolute: at tick 100 with a delay of 3 it is 108. The branches
            // below pass only the 8.
            player.AddInputInBuffer(new AimHideDynamicGameInput(slot, Cancelled: false, GameCore.Tick + delay + TicksAimed), sendToServer: true);
        }
        else if (slot.IsWeapon())
        {
            player.AddInputInBuffer(new AimGameInput(new AimedSlot(slot, direction), GameCore.Tick), sendToServer: false);
            player.AddInputInBuffer(new AimHideGameInput((short)(delay + TicksAimed)), sendToServer: true);
        }
        else if (IsAimed(skill))
        {
            if (slot != InventorySlotType.Special && skill.SubCategory == SkillSubCategory.AbilitySystemSpecial)
                direction = player.Forward;

            player.AddInputInBuffer(new AimGenericGameInput(new AimedSlot(slot, direction), GameCore.Tick), sendToServer: false);
            player.AddInputInBuffer(new AimHideGenericGameInput(slot, (short)(delay + TicksAimed), Cancelled: false), sendToServer: true);
        }

        Use(slot, direction, delay, IsAimed(skill) ? TicksBeforeShot : 0);
        if (skill.Category == SkillCategory.Melee)
            inventory.SetInventoryToBufferMode(TicksBeforeShot);
    }

    /// <summary>Whether the aim of a skill is shown before its use. Some specials have no aim to show.</summary>
    private static bool IsAimed(SkillProfile skill) =>
        skill.SubCategory is not (SkillSubCategory.CrateDrop or SkillSubCategory.WaterGun or SkillSubCategory.AirPull or SkillSubCategory.InkBlob);

    /// <summary>
    /// The delay goes a different way for each kind of slot: a weapon carries it inside the input
    /// with 4 ticks added, a special adds it to its tick, and a consumable leaves it out.
    /// </summary>
    private void Use(InventorySlotType slot, Vector2 direction, short delay, int ticksAimed)
    {
        var tick = GameCore.Tick + GameConstants.InputDelay + ticksAimed;
        if (slot.IsWeapon())
            player.AddInput(new ShootGameInput(slot, tick, (short)(delay + TicksBeforeShot), direction), sendToServer: true, serverValidation: false);
        else if (slot == InventorySlotType.Special)
            player.AddInputInBuffer(new SpecialGameInput(slot, tick + delay, 0, direction), sendToServer: true);
        else
            player.AddInput(new ConsumableGameInput(slot, tick, direction, TicksAimed + 1), sendToServer: true, serverValidation: false);
    }

    private SceneObject? FindNearestTarget(float range)
    {
        var origin = player.Transform.Position;
        Physics.OverlapSphere(origin, range, _nearby, GameplayHelper.PlayerDamageMask);
        SceneObject? nearest = null;
        var shortest = float.PositiveInfinity;
        foreach (var collider in _nearby)
        {
            var distance = Vector3.DistanceSquared(collider.Transform.Position, origin);
            // Squared distances order like real ones and need no root. The costlier target check
            // runs only for a collider nearer than the best so far.
            if (distance < shortest && IsTarget(collider.SceneObject))
                (nearest, shortest) = (collider.SceneObject, distance);
        }

        _nearby.Clear();
        return nearest;
    }

    private bool IsTarget(SceneObject other)
    {
        if (other == player.SceneObject || other.Tag == IgnoredTag)
            return false;

        // If either side lacks a VisibilityController, the other counts as visible.
        if (player.GetComponent<VisibilityController>() is { } own && other.GetComponent<VisibilityController>() is { } visibility
            && visibility.IsVisibleBy(own) == VisibilityStatus.Invisible)
            return false;

        return other.GetComponent<PlayerController>() is not { } found
            || (!found.IsChild && !Core.RefereeHolder.IsSameTeam(player.NetId, found.NetId, strongOnly: false));
    }
}
