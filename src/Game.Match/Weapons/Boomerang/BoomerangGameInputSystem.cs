/*
 * Turns a fire input into one spawned boomerang. Fire reads range and speed from the skill data,
 * lets FindTarget choose whom to chase, packs the result into BoomerangProperties and only then
 * hands the object to the spawn controller. FindTarget moves the colliders near the player back to
 * an earlier tick, chooses by angle and puts them back, so nothing may return between its two
 * loops over them. Its candidate list is shared static state, emptied before and after the search.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Throws a boomerang at the visible opponent closest to the player's aim.</summary>
[Fires(SkillCategory.Boomerang)]
public sealed partial class BoomerangGameInputSystem : ProjectileGameInputSystem
{
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private static partial Victims Seen { get; }

    private const float MostAngle = 60;
    private const float ReachMargin = 5;
    /// <summary>
    /// The share of the range that becomes FollowRange: a range of 12 gives 6.
    /// </summary>
    private const float FollowShare = 0.5f;

    /// <summary>Distance in world units from which throws have their full curve. Shorter ones are straighter.</summary>
    private const float CurvedDistance = 3;

    private static readonly Vector3 HandHeight = Vector3.UnitY;

    protected override void Fire(SkillProfile skill)
    {
        var data = skill.SkillData;
        var origin = PlayerObject.Transform.Position;
        var range = data.Get<float>(NetworkDataType.Range);
        var (target, place) = FindTarget(origin, range);
        var shot = Describe(skill, Normalize(ShootDir), Tick, range);
        var boomerang = Core.SceneObjectFactory.Instantiate<BoomerangController>(origin + HandHeight, Quaternion.Identity);
        // The curve scale is the distance from the hand to the target place divided by
        // CurvedDistance, at most 1: 1.5 units give 0.5, and 3 or more give 1.
        boomerang.SetupBoomerang(new BoomerangProperties(
            shot.PlayerNetId,
            target,
            shot.AttackId,
            shot.Damage,
            shot.ProjectileRadius,
            data.Get<float>(NetworkDataType.Speed),
            HasTarget: target != 0,
            MathF.Min(Vector3.Distance(origin + HandHeight, place.ToVector3()) / CurvedDistance, 1),
            (byte)shot.Knockback,
            range * FollowShare,
            (byte)skill.Rarity,
            place,
            shot.IsCritical,
            shot.StatusShootArray,
            shot.VisualEffectWeapons));
        ServerSpawnController.SpawnObject(boomerang.SceneObject);
    }

    /// <summary>Finds a target at the positions that the player saw.</summary>
    private (uint NetId, Vector2 Place) FindTarget(Vector3 origin, float range)
    {
        var seen = Seen.Colliders;
        seen.Clear();
        // The sphere is wider than the range because it tests present positions, while the choice
        // below uses earlier ones: a player who has just stepped out of range must still be found.
        Physics.OverlapSphere(origin, range + ReachMargin, seen, GameplayHelper.PlayerDamageMask);
        // Runs backwards, because RemoveAt shifts the later entries, which are already checked.
        for (var i = seen.Count - 1; i >= 0; i--)
        {
            if (seen[i].SceneObject == PlayerObject)
                seen.RemoveAt(i);
        }

        // Without a latency component nothing is subtracted. With a shot at tick 100 and 4 ticks
        // of interpolation, the others are set to tick 96.
        var lerp = PlayerObject.GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;
        foreach (var other in seen)
        {
            if (other.GetComponent<TimeMachineTransformController>() is { } past)
                past.SetStateTransform(Shoot.Tick - lerp, forceTick: false);
        }

        var target = GameplayHelper.GetClosestVisiblePlayerByAngle(PlayerObject, ShootDir, range, System.Runtime.InteropServices.CollectionsMarshal.AsSpan(seen), MostAngle);
        // Read before the reset below, so it is the place where the target stood in the earlier
        // tick. Without a target it is the end of the range along the aim: from (0, 0) towards (1,
        // 0) with range 10, that is (10, 0).
        var place = target.Exists() ? target.Transform.Position.ToVector2() : origin.ToVector2() + Normalize(ShootDir) * range;
        foreach (var other in seen)
        {
            if (other.GetComponent<TimeMachineTransformController>() is { } past)
                past.ResetStateTransform();
        }

        seen.Clear();
        // A net id of 0 stands for no target, and Fire derives HasTarget from it.
        return (target.Exists() ? target.GetComponent<NetworkIdentity>()!.NetId : 0, place);
    }

    /// <summary>A buffer for the search, which all throws share because no two run at the same time.</summary>
    private sealed class Victims
    {
        public List<Collider> Colliders { get; } = [];
    }
}
