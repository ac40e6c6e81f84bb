/*
 * Puts destructible boxes, glass boxes and barrels at places that the ruleset marks with the
 * children of template objects. Boxes fill all their places, while barrels get a random selection.
 * Each object is instantiated at its place and then handed to ServerSpawnController.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Weapons;
using Game.Platform.Collections;

namespace Game.Match.Flow;

/// <remarks>Destructible boxes and barrels stand in the arena from the beginning.</remarks>
public partial class MatchSpawnerServer
{
    private void SpawnBoxes()
    {
        var ruleset = Core.CurrentRuleset;
        // Either condition leaves out glass boxes and barrels too.
        if (Core.RefereeHolder.MatchType.IsOnboardingMatch() || ruleset.DisableBarrelsAndDestructibles)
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

    /// <summary>Places barrels randomly in each match, so that players cannot learn which barrels others hide in.</summary>
    private void SpawnBarrels(BarrelData barrels)
    {
        var places = PlacesOf(barrels.BarrelPoints).ToList();
        // Shuffling before taking gives distinct places: with 10 points and a count of 4, four
        // different points get one barrel each. A count above 10 fills all 10.
        places.Shuffle(_random);
        foreach (var place in places.Take(barrels.BarrelSpawnCount))
            ServerSpawnController.SpawnObject(_sceneObjectFactory.Instantiate<BarrelController>(place.Position, Quaternion.Identity).SceneObject);
    }

    /// <summary>
    /// A missing template yields no places, so callers' loops simply do nothing.
    /// </summary>
    private static IEnumerable<Transform> PlacesOf(SceneObject? template) =>
        template.Exists() ? Enumerable.Range(0, template.Transform.ChildCount).Select(template.Transform.GetChild) : [];
}
