/*
 * Finds, adds or removes components by type. The overloads for a component only use it to reach
 * its scene object, and then call those for scene objects.
 */
namespace Game.Platform.Objects;

public static class ComponentExtensions
{
    public static T GetOrAddComponent<T>(this SceneObject g) where T : Component, new()
    {
        var component = g.GetComponent<T>();
        return component.Exists() ? component : g.AddComponent<T>();
    }

    /// <summary>Finds or adds a component on the same scene object; none if that object was destroyed.</summary>
    public static T? GetOrAddComponent<T>(this Component c) where T : Component, new() =>
        c.SceneObject.Exists() ? c.SceneObject.GetOrAddComponent<T>() : null;

    /// <summary>
    /// For a type known only at run time; the caller has to cast the result.
    /// </summary>
    public static Component GetOrAddComponent(this SceneObject g, Type t)
    {
        var component = g.GetComponent(t);
        return component.Exists() ? component : g.AddComponent(t);
    }

    /// <summary>
    /// Removes only the one component that GetComponent returns, so others of that type remain.
    /// Does nothing if there is none.
    /// </summary>
    public static void RemoveComponent<T>(this SceneObject g) where T : Component
    {
        var component = g.GetComponent<T>();
        if (component.Exists())
            component.Destroy();
    }

    public static void RemoveComponent<T>(this Component c) where T : Component => c.SceneObject.RemoveComponent<T>();
}
