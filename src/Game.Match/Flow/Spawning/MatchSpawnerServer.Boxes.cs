using System.Numerics;
using Game.Match.Arena;
using Game.Match.Weapons;
using Game.Platform.Collections;

namespace Game.Match.Flow;

/// <remarks>What can be broken stands in the arena from the beginning.</remarks>
public partial class MatchSpawnerServer
{
    private void SpawnBoxes()
    {
        var ruleset = Core.CurrentRuleset;
        if (Core.RefereeHolder.MatchType.IsTutorialMatch() || ruleset.DisableBarrelsAndDestructibles)
            return;

        foreach (var place in PlacesOf(ruleset.DestructiblePoints))
        {
            var box = _sceneObjectFactory.Instantiate<DestructibleBoxController>(place.Position, place.Rotation);
            box.Setup(place.Forward, ownerPlayer: null);
            ServerSpawnController.SpawnObject(box.SceneObject);
        }

        foreach (var place in PlacesOf(ruleset.DestructibleGlassBoxPoints))
            ServerSpawnController.SpawnObject(_sceneObjectFactory.Instantiate<DestructibleGlassBoxController>(place.Position, place.Rotation).SceneObject);

        if (ruleset.BarrelData.Exists())
            SpawnBarrels(ruleset.BarrelData);
    }

    /// <summary>Barrels stand at other places in each match, so that nobody knows in which of them a player hides.</summary>
    private void SpawnBarrels(BarrelData barrels)
    {
        var places = PlacesOf(barrels.BarrelPoints).ToList();
        places.Shuffle(_random);
        foreach (var place in places.Take(barrels.BarrelSpawnCount))
            ServerSpawnController.SpawnObject(_sceneObjectFactory.Instantiate<BarrelController>(place.Position, Quaternion.Identity).SceneObject);
    }

    private static IEnumerable<Transform> PlacesOf(SceneObject? template) =>
        template.Exists() ? Enumerable.Range(0, template.Transform.ChildCount).Select(template.Transform.GetChild) : [];
}
