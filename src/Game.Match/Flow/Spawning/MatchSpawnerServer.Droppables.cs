using System.Numerics;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Flow;

/// <remarks>The first weapons lie in the arena from the beginning, but players cannot take them before the match starts.</remarks>
public partial class MatchSpawnerServer
{
    private const float DroppableDistance = 3;
    private const float DroppableDistanceGrowth = 0.3f;
    private const int DroppablesPerSpare = 5;
    private const int SparesOfEach = 6;
    private const int SparesOfCreatures = 3;

    /// <summary>Smallest distances in world units from a new pick-up to players and to other pick-ups.</summary>
    private readonly (LayerMask Mask, float Radius)[] _droppablesSpawnLayerRadius =
    [
        (GameplayHelper.PlayerMask, 2),
        (GameplayHelper.DroppableMask, 0.5f),
    ];

    /// <summary>All places where a first weapon can lie, for bots that look for weapons.</summary>
    private List<Vector3> _droppableTargetPositions = [];

    /// <summary>Puts the first weapons of the match into the arena. On a host, the work is spread over several frames.</summary>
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

        await PrepareSpawned(referee, rolled.Count / DroppablesPerSpare);
    }

    /// <summary>Prepares copies of droppables and of all objects that skills spawn, so that no tick has to make them.</summary>
    private async Task PrepareSpawned(MatchReferee referee, int droppables)
    {
        foreach (var spawned in Classes.With<SpawnedAttribute>())
        {
            var template = _sceneObjectFactory.GetTemplateFromBundle(spawned.Template);
            if (template.Exists())
                template.PrepareCopies(spawned.Class == typeof(DroppableController) ? droppables : SparesOfEach);

            await GameTask.Breathe();
            if (!referee.Exists())
                return;
        }

        foreach (var template in _sceneObjectFactory.CreatureTemplates)
        {
            template.PrepareCopies(SparesOfCreatures);
            await GameTask.Breathe();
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
