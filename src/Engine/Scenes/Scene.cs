namespace Engine;

/// <summary>A set of scene objects that are loaded and unloaded together.</summary>
public sealed class Scene
{
    internal Scene(string name) => Name = name;

    public string Name { get; }

    /// <summary>False once the scene is unloaded.</summary>
    public bool IsValid { get; internal set; } = true;

    /// <summary>Whether all objects of the scene have been created.</summary>
    public bool IsLoaded { get; internal set; }

    /// <summary>Tasks that must end before the loading counts as complete.</summary>
    internal List<Task> Awaited { get; } = [];

    internal List<Transform> RootTransforms { get; } = [];

    /// <summary>A snapshot of the objects without a parent.</summary>
    public SceneObject[] Roots => [.. RootTransforms.Select(static root => root.SceneObject)];

    /// <summary>Delays the end of the scene's loading until a task has completed; for handlers of <see cref="SceneManager.Loaded"/>.</summary>
    public void HoldLoading(Task task) => Awaited.Add(task);

    internal void AddRoot(SceneObject sceneObject)
    {
        RootTransforms.Add(sceneObject.Transform);
        Adopt(sceneObject);
    }

    internal void RemoveRoot(SceneObject sceneObject) => RootTransforms.Remove(sceneObject.Transform);

    /// <summary>Updates roots and scenes after an object got another parent.</summary>
    internal void Follow(SceneObject sceneObject, SceneObject? parent)
    {
        RemoveRoot(sceneObject);
        if (parent == null)
            AddRoot(sceneObject);
        else if (parent.Scene != this)
            parent.Scene?.Adopt(sceneObject);
    }

    internal void Adopt(SceneObject sceneObject)
    {
        if (sceneObject.Scene == this)
            return;

        sceneObject.Scene = this;
        sceneObject.Transform.ForEachChild(child => Adopt(child.SceneObject));
    }
}
