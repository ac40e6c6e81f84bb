namespace Engine;

public sealed partial class SceneManager
{
    /// <summary>All objects of all loaded scenes, including the persistent ones, depth first.</summary>
    public IEnumerable<SceneObject> Objects(bool includeInactive = false) =>
        FindAll<Transform>(includeInactive).Select(static transform => transform.SceneObject);

    /// <summary>The first active object with a name.</summary>
    public SceneObject? FindObject(string name) => Find(name, static (candidate, wanted) => candidate.Name == wanted);

    /// <summary>The first active object with a tag.</summary>
    public SceneObject? FindTagged(string tag) => Find(tag, static (candidate, wanted) => candidate.Tag == wanted);

    /// <summary>All components of a type or interface in all loaded scenes.</summary>
    public T[] FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in LivingRoots())
            root.GetComponentsInChildren(found, includeInactive);

        return [.. found];
    }

    public T? FindFirst<T>(bool includeInactive = false) where T : class
    {
        foreach (var root in LivingRoots())
        {
            if (root.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        }

        return null;
    }

    private SceneObject? Find(string wanted, Func<SceneObject, string, bool> fits)
    {
        foreach (var root in LivingRoots())
        {
            if (Find(root, wanted, fits) is { } found)
                return found;
        }

        return null;
    }

    private static SceneObject? Find(SceneObject level, string wanted, Func<SceneObject, string, bool> fits)
    {
        if (!level.ActiveInHierarchy)
            return null;

        if (fits(level, wanted))
            return level;

        for (var i = 0; i < level.Transform.ChildCount; i++)
        {
            if (Find(level.Transform.GetChild(i).SceneObject, wanted, fits) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>All roots that are not being destroyed. Scenes must not change during the enumeration.</summary>
    private IEnumerable<SceneObject> LivingRoots()
    {
        foreach (var scene in _scenes.Append(Persistent))
        {
            foreach (var root in scene.RootTransforms)
            {
                if (!root.SceneObject.IsDying)
                    yield return root.SceneObject;
            }
        }
    }
}
