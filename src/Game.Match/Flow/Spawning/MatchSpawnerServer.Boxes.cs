using Game.Match.Arena;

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
    }

    private static IEnumerable<Transform> PlacesOf(SceneObject? template) =>
        template.Exists() ? Enumerable.Range(0, template.Transform.ChildCount).Select(template.Transform.GetChild) : [];
}
