namespace Game.Platform.Modules;

/// <summary>A module that is found, never made: a scene brings it along.</summary>
public abstract class Singleton<T> : BaseSingleton where T : Singleton<T>
{
    /// <summary>The one instance, looked for in the loaded scenes if need be; none when there is none.</summary>
    public static T? Instance
    {
        get
        {
            var state = Runtime.Current.Get<State>();
            if (!state.Instance.Exists())
                state.Instance = Runtime.Current.Scenes.FindFirst<T>();

            return state.Instance;
        }
        protected set => Runtime.Current.Get<State>().Instance = value;
    }

    /// <summary>Whether an instance is known, without looking for one.</summary>
    public static bool IsValid => Runtime.Current.Get<State>().Instance.Exists();

    /// <summary>Forgets the instance, which lives on.</summary>
    public static void Clear() => Runtime.Current.Get<State>().Instance = null;

    /// <summary>Destroys the instance with its whole object, at once.</summary>
    public static void Reset()
    {
        var instance = Runtime.Current.Get<State>().Instance;
        if (instance.Exists())
            instance.SceneObject.DestroyNow();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(Runtime.Current.Get<State>().Instance, this))
            Clear();
    }

    private sealed class State
    {
        public T? Instance { get; set; }
    }
}
