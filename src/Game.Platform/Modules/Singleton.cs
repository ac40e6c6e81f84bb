namespace Game.Platform.Modules;

/// <summary>A module that is part of a scene. It is only looked up, and never created.</summary>
public abstract partial class Singleton<T> : BaseSingleton where T : Singleton<T>
{
    [Dependency] private static partial State Shared { get; }

    /// <summary>The instance. If it is not known, the loaded scenes are searched for it; none if they contain none.</summary>
    public static T? Instance
    {
        get
        {
            if (!Shared.Instance.Exists())
                Shared.Instance = Runtime.Current.Scenes.FindFirst<T>();

            return Shared.Instance;
        }
        protected set => Shared.Instance = value;
    }

    /// <summary>Whether an instance is known. Does not search for one.</summary>
    public static bool IsValid => Shared.Instance.Exists();

    /// <summary>Forgets the instance without destroying it.</summary>
    public static void Clear() => Shared.Instance = null;

    /// <summary>Destroys the instance and its scene object at once.</summary>
    public static void Reset()
    {
        var instance = Shared.Instance;
        if (instance.Exists())
            instance.SceneObject.DestroyNow();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(Shared.Instance, this))
            Clear();
    }

    private sealed class State
    {
        public T? Instance { get; set; }
    }
}
