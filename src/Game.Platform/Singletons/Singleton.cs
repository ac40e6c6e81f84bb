namespace Game.Platform.Singletons;

/// <summary>Base class of components that exist only once. Access them through <see cref="Instance"/>.</summary>
public abstract partial class Singleton<T> : Behaviour where T : Singleton<T>, new()
{
    [Dependency] private static partial State Shared { get; }

    /// <summary>The instance, found in the loaded scenes or else created. Once it has been destroyed, there is none any more.</summary>
    public static T? Instance => Shared.ApplicationIsQuitting ? null : Runtime.Current.Find<T>() ?? FindOrCreate();

    /// <summary>Prevents late callers from creating a new instance while the program ends.</summary>
    protected override void OnDestroy() => Shared.ApplicationIsQuitting = true;

    private static T FindOrCreate()
    {
        var found = Runtime.Current.Scenes.FindAll<T>();
        if (found.Length > 1)
            Log.Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening the scene might fix it.");

        var chosen = found.Length > 0 ? found[0] : Create();
        Runtime.Current.Set(chosen);
        return chosen;
    }

    private static T Create()
    {
        var host = new SceneObject($"(singleton) {typeof(T).FullName}");
        host.KeepAcrossScenes();
        return host.AddComponent<T>();
    }

    private sealed class State
    {
        public bool ApplicationIsQuitting { get; set; }
    }
}
