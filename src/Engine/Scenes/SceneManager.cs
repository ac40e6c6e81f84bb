namespace Engine;

/// <summary>The scenes of a runtime, and the objects that will be destroyed at the end of the frame.</summary>
public sealed partial class SceneManager
{
    [Dependency] private partial ISceneSource SceneSource { get; }

    private readonly List<Scene> _scenes = [];
    private List<EngineObject> _dying = [];
    private List<EngineObject> _dyingNow = [];

    internal SceneManager()
    {
        Persistent = new Scene("Persistent") { IsLoaded = true };
        Active = Create("Main");
    }

    /// <summary>The scene to which new objects are added.</summary>
    public Scene Active { get; private set; }

    /// <summary>Contains the objects that persist between scenes; it is not in <see cref="All"/>.</summary>
    public Scene Persistent { get; }

    public IReadOnlyList<Scene> All => _scenes;

    public event Action<Scene>? Loaded;
    public event Action<Scene>? Unloaded;

    /// <summary>Creates an empty scene in addition to the others.</summary>
    public Scene Create(string name)
    {
        var scene = new Scene(name) { IsLoaded = true };
        _scenes.Add(scene);
        Guard.Raise(Loaded, scene);
        return scene;
    }

    /// <summary>Finds a scene by name. A loaded scene takes precedence over one that is still being loaded or already being unloaded.</summary>
    public Scene? Find(string name) =>
        _scenes.Find(scene => scene.Name == name && scene.IsLoaded) ?? _scenes.Find(scene => scene.Name == name);

    public void SetActive(Scene scene)
    {
        if (!scene.IsValid || !scene.IsLoaded)
            throw new InvalidOperationException($"Scene {scene.Name} is not loaded.");

        Active = scene;
    }

    /// <summary>Runs a function whose new objects are added to another scene than the active one.</summary>
    public T MakeIn<T>(Scene scene, Func<T> make)
    {
        var before = Active;
        Active = scene;
        try
        {
            return make();
        }
        finally
        {
            Active = before;
        }
    }

    public void MoveToScene(SceneObject root, Scene scene)
    {
        if (root.Transform.Parent.Exists())
            throw new InvalidOperationException($"{root.Name} has a parent; only roots move between scenes.");

        root.Scene.RemoveRoot(root);
        scene.AddRoot(root);
    }

    /// <summary>Destroys a scene with everything in it, at once.</summary>
    public void UnloadNow(Scene scene)
    {
        if (!scene.IsValid)
            return;

        if (Active == scene)
            Active = _scenes.FindLast(other => other != scene && other.IsLoaded) ?? throw LastScene();

        Forget(scene);
        Guard.Raise(Unloaded, scene);
    }

    internal ObjectReserve Reserve { get; } = new();

    internal void DestroyLater(EngineObject doomed) => _dying.Add(doomed);

    internal void DestroyPending()
    {
        // A callback of the destruction may destroy more objects, which must go in the same frame.
        while (_dying.Count > 0)
        {
            (_dying, _dyingNow) = (_dyingNow, _dying);
            foreach (var doomed in _dyingNow)
            {
                if (doomed is SceneObject sceneObject)
                    sceneObject.DestroyNow();
                else if (doomed is Component component)
                    component.DestroyNow();
            }

            _dyingNow.Clear();
        }
    }

    /// <summary>Destroys all objects of all scenes at once, including the persistent ones.</summary>
    public void DestroyEverything()
    {
        foreach (var scene in _scenes.Append(Persistent).ToArray())
        {
            foreach (var root in scene.Roots)
                root.DestroyNow();
        }

        DestroyPending();
    }
}
