namespace Game.Platform.Modules;

/// <summary>A module that is created at its first use.</summary>
public abstract class AutoCreateSingleton<T> : Singleton<T> where T : AutoCreateSingleton<T>, new()
{
    /// <summary>The instance, created if necessary; none while the program ends.</summary>
    public static new T? Instance
    {
        get
        {
            Create();
            return Singleton<T>.Instance;
        }
    }

    public static void Create()
    {
        if (IsQuitting || Singleton<T>.Instance.Exists())
            return;

        var host = new SceneObject(typeof(T).FullName!);
        Singleton<T>.Instance = host.AddComponent<T>();
    }

    protected override void OnApplicationQuit() => IsQuitting = true;
}
