namespace Game.Platform.Modules;

/// <summary>A module that is found, never made: a scene brings it along.</summary>
public abstract partial class Singleton<T> : BaseSingleton where T : Singleton<T>
{
    [Dependency] private static partial State Shared { get; }

    /// <summary>The one instance, looked for in the loaded scenes if need be; none when there is none.</summary>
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

    /// <summary>Whether an instance is known, without looking for one.</summary>
    public static bool IsValid => Shared.Instance.Exists();

    /// <summary>Forgets the instance, which lives on.</summary>
    public static void Clear() => Shared.Instance = null;

    /// <summary>Destroys the instance with its whole object, at once.</summary>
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
