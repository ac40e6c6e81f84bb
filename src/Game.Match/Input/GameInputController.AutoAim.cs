/*
 * Lets the controller choose a target and feed itself the inputs of a whole aimed use.
 * AddAutoAimInput takes its direction from GetAutoAimDirection, adds a show and a hide input to
 * suit the skill, then calls Use for the use itself. The direction rests on a sphere query around
 * the player, which IsTarget filters. For weapons and generic skills the show input stays local,
 * while the hide input and the use go to the server.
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

/// <remarks>Aims for players who only tap, and for those that nobody plays.</remarks>
public partial class GameInputController
{
    /// <summary>How long an aim is seen that nobody held.</summary>
    private const short TicksAimed = 5;

    /// <summary>
    /// Comes to 4, one tick less than the aim is shown.
    /// </summary>
    private const int TicksBeforeShot = TicksAimed - 1;
    private const float ReachMargin = 5;
    private const string IgnoredTag = "IgnoreLogic";

    private readonly List<Collider> _nearby = [];

    /// <summary>Where the player looks on the ground.</summary>
    public Vector2 Forward => new(Transform.Forward.X, Transform.Forward.Z);

    /// <summary>To the nearest opponent that the player sees, as long as the share of the skill's reach that he is away; else ahead.</summary>
    public Vector2 GetAutoAimDirection(InventorySlotType slot)
    {
        if (GetComponent<GameInventoryController>() is not { } inventory || inventory.GetSkillInSlot(slot) is not { } skill)
            return Forward;

        // Range and radius together are the reach: 8 and 2 make 10, and the search then covers 15
        // with the margin.
        var reach = skill.SkillData.Get<float>(NetworkDataType.Range) + skill.SkillData.Get<float>(NetworkDataType.Radius);
        var target = reach > 0 ? FindNearestTarget(reach + ReachMargin) : null;
        if (!target.Exists())
            return Forward;

        var offset = (target.Transform.Position - Transform.Position) / reach;
        // Only offsets beyond the reach are shortened. Nearer ones keep their length, since it
        // tells how far along the reach the opponent stands.
        if (offset.Length() > 1)
            offset = Vector3.Normalize(offset);

        return new Vector2(offset.X, offset.Z);
    }

    /// <summary>Aims and uses what is in a slot, as a hand at the stick would.</summary>
    public void AddAutoAimInput(InventorySlotType slot, out Vector2 direction)
    {
        direction = GetAutoAimDirection(slot);
        if (GetComponent<GameInventoryController>() is not { } inventory || inventory.GetSkillInSlot(slot) is not { } skill)
            return;

        // These skills get just this pair, both with the same direction. The return keeps the
        // general use below from being added on top.
        if (inventory.IsAimShootSkill(slot))
        {
            AddInput(new AimShootGameInput(new AimedSlot(slot, direction), Tick), sendToServer: true, serverValidation: false);
            AddInput(new AimShootCancelGameInput(slot, direction), sendToServer: true, serverValidation: false);
            return;
        }

        var delay = (short)inventory.GetSlotPossibleDelay(slot);
        if (inventory.IsDynamicAimSkill(slot))
        {
            // Replaces the direction for the two inputs here, for the use below and for the
            // caller, so they all agree.
            direction = GeometryUtils.RandomAngle(skill.SkillData.Get<short>(NetworkDataType.Angle), direction, _random);
            AddInput(new AimDynamicGameInput(new AimedSlot(slot, direction), Tick) { IsDragging = true }, sendToServer: true, serverValidation: false);
            AddInput(new AimHideDynamicGameInput(slot, Cancelled: false, Tick + delay + TicksAimed), sendToServer: true, serverValidation: false);
        }
        else if (slot.IsWeapon())
        {
            AddInput(new AimGameInput(new AimedSlot(slot, direction), Tick), sendToServer: false, serverValidation: false);
            // Takes a number of ticks, 8 for a delay of 3, whereas the dynamic hide input above
            // takes the tick itself.
            AddInput(new AimHideGameInput((short)(delay + TicksAimed)), sendToServer: true, serverValidation: false);
        }
        else if (IsAimed(skill))
        {
            // Such a special in another slot ignores the opponent found and goes ahead. The change
            // also reaches the use below.
            if (slot != InventorySlotType.Special && skill.SubCategory == SkillSubCategory.AbilitySystemSpecial)
                direction = Forward;

            AddInput(new AimGenericGameInput(new AimedSlot(slot, direction), Tick), sendToServer: false, serverValidation: false);
            AddInput(new AimHideGenericGameInput(slot, (short)(delay + TicksAimed), Cancelled: false), sendToServer: true, serverValidation: false);
        }

        // A skill whose aim is not shown has nothing to wait for, so its use is not put off by the
        // 4 ticks.
        Use(slot, direction, delay, IsAimed(skill) ? TicksBeforeShot : 0);
        if (skill.Category == SkillCategory.Melee)
            inventory.SetInventoryToBufferMode(TicksBeforeShot);
    }

    /// <summary>Some specials go off without anybody seeing where they are aimed.</summary>
    private static bool IsAimed(SkillProfile skill) =>
        skill.SubCategory is not (SkillSubCategory.CrateDrop or SkillSubCategory.WaterGun or SkillSubCategory.AirPull or SkillSubCategory.InkBlob);

    private void Use(InventorySlotType slot, Vector2 direction, short delay, int ticksAimed)
    {
        // At tick 100 with 4 ticks aimed this is 104 plus the input delay. A special adds its own
        // delay on top, a weapon passes it separately, and a consumable does not use it.
        var tick = Tick + GameConstants.InputDelay + ticksAimed;
        if (slot.IsWeapon())
            AddInput(new ShootGameInput(slot, tick, (short)(delay + TicksBeforeShot), direction), sendToServer: true, serverValidation: false);
        else if (slot == InventorySlotType.Special)
            AddInputInBuffer(new SpecialGameInput(slot, tick + delay, 0, direction), sendToServer: true);
        else
            AddInput(new ConsumableGameInput(slot, tick, direction, TicksAimed + 1), sendToServer: true, serverValidation: false);
    }

    private SceneObject? FindNearestTarget(float range)
    {
        var origin = Transform.Position;
        Physics.OverlapSphere(origin, range, _nearby, GameplayHelper.PlayerDamageMask);
        SceneObject? nearest = null;
        var shortest = float.PositiveInfinity;
        foreach (var collider in _nearby)
        {
            var distance = Vector3.DistanceSquared(collider.Transform.Position, origin);
            // The comparison is strict, so of two targets equally far away the first one found
            // stays.
            if (distance < shortest && IsTarget(collider.SceneObject))
                (nearest, shortest) = (collider.SceneObject, distance);
        }

        // Leaves no colliders referenced until the next search.
        _nearby.Clear();
        return nearest;
    }

    private bool IsTarget(SceneObject other)
    {
        if (other == SceneObject || other.Tag == IgnoredTag)
            return false;

        if (GetComponent<VisibilityController>() is { } own && other.GetComponent<VisibilityController>() is { } visibility
            && visibility.IsVisibleBy(own) == VisibilityStatus.Invisible)
            return false;

        // An object without a PlayerController is a target too. A player is one unless it is a
        // child or on the same team.
        return other.GetComponent<PlayerController>() is not { } player
            || (!player.IsChild && !Core.RefereeHolder.IsSameTeam(NetId, player.NetId, strongOnly: false));
    }
}
