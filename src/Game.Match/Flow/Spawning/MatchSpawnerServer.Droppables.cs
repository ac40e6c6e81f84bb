using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Flow;

/// <remarks>The first weapons lie there from the beginning, but nobody can take them before the match starts.</remarks>
public partial class MatchSpawnerServer
{
    private const float DroppableDistance = 3;
    private const float DroppableDistanceGrowth = 0.3f;

    /// <summary>How far a new pick-up is from players and from others.</summary>
    private readonly (LayerMask Mask, float Radius)[] _droppablesSpawnLayerRadius =
    [
        (GameplayHelper.PlayerMask, 2),
        (GameplayHelper.DroppableMask, 0.5f),
    ];

    private List<Vector3> _droppableTargetPositions = [];

    /// <summary>Every place where a first weapon can lie, for those who look for some.</summary>
    public IReadOnlyList<Vector3> DroppableTargetPositions => _droppableTargetPositions;

    /// <summary>Puts the first weapons of the match into the arena; where somebody watches, frames go on meanwhile.</summary>
    public async Task SpawnDroppables(MatchReferee referee, List<DroppableController> spawned)
    {
        var points = Core.CurrentRuleset.DroppablePoints;
        if (!points.Exists())
            return;

        await GameTask.Breathe();
        var placed = points.Instantiate();
        var drops = placed.GetComponent<InitialWeaponDropsController>()!;
        _droppableTargetPositions = drops.GetAllDroppablePositions();
        var rolled = drops.Roll();
        placed.Destroy();
        await GameTask.Breathe();
        var skills = new Dictionary<(SkillCategory, SkillRarity), SkillProfile?>();
        foreach (var drop in rolled)
        {
            if (!skills.TryGetValue((drop.Category, drop.Rarity), out var skill))
                skills[(drop.Category, drop.Rarity)] = skill = ProfileOf(drop);

            if (skill != null)
                spawned.Add(SpawnDroppable(new SkillProfile(skill.SkillData.Copy()), drop.Position));

            await GameTask.Breathe();
            if (!referee.Exists())
                return;
        }
    }

    private static SkillProfile? ProfileOf(InitialWeaponDrop drop)
    {
        var skills = GameCore.Config.SkillsConfig;
        var (subCategory, abilityId) = skills.GetSubcategories(drop.Category)[0];
        return skills.GetSkillObject(drop.Category, subCategory, abilityId).GetSkillProfile(drop.Rarity);
    }

    private DroppableController SpawnDroppable(SkillProfile skill, Vector3 around)
    {
        var place = PhysicsHelper.GetRandomPointInPlaneForLayers(
            around, DroppableDistance, _random, DroppableDistanceGrowth, GameplayHelper.ObstacleHitMask, _droppablesSpawnLayerRadius);
        var droppable = _sceneObjectFactory.Instantiate<DroppableController>(place, Quaternion.Identity);
        droppable.SetSkillProfile(skill, DropOrigin.Death, 0);
        droppable.EnableCollider(false);
        ServerSpawnController.SpawnObject(droppable.SceneObject);
        return droppable;
    }
}
