namespace Game.Platform.Objects;

/// <summary>Registry of the scene objects of a match by their tag, so that match logic need not search the scene.</summary>
public static partial class SceneObjectContainer
{
    [Dependency] private static partial Registry Shared { get; }

    private static readonly string[] Tags =
        ["Barrel", "Droppable", "FireArea", "Player", "TeamNotification", "TimeBomb", "Trap", "TrapArea", "IgnoreLogic", "LogBarrier"];

    public static void Add(SceneObject sceneObject) => ListOf(sceneObject.Tag).Add(sceneObject);

    public static void Remove(SceneObject sceneObject) => ListOf(sceneObject.Tag).Remove(sceneObject);

    public static void Clear()
    {
        foreach (var list in Shared.Lists.Values)
            list.Clear();
    }

    /// <summary>The registry's own list, not a copy: it changes when objects are added or removed later.</summary>
    public static IReadOnlyList<SceneObject> GetSceneObjectsWithTag(string tag) => ListOf(tag);

    private static List<SceneObject> ListOf(string tag) => Shared.Lists[tag];

    private sealed class Registry
    {
        public Dictionary<string, List<SceneObject>> Lists { get; } = Tags.ToDictionary(static tag => tag, static _ => new List<SceneObject>());
    }
}
