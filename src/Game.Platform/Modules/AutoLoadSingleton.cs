namespace Game.Platform.Modules;

/// <summary>A module that is created at its first use, from the template with its full type name.</summary>
public abstract partial class AutoLoadSingleton<T> : Singleton<T> where T : AutoLoadSingleton<T>
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>The instance, created if necessary; none while the program ends, or if there is no suitable template.</summary>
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
        if (!IsQuitting && !Singleton<T>.Instance.Exists())
            Adopt(Assets.Load<T>(typeof(T).FullName!));
    }

    /// <summary>A routine that creates the instance, and loads the template in the background.</summary>
    public static IEnumerator<Wait> CreateAsync()
    {
        var loading = Assets.Main.LoadAsync<T>(typeof(T).FullName!);
        yield return Wait.For(loading);
        if (!IsQuitting && !Singleton<T>.Instance.Exists())
            Adopt(loading.Result);
    }

    protected override void OnApplicationQuit() => IsQuitting = true;

    private static void Adopt(T? template)
    {
        if (!template.Exists())
            return;

        var copy = template.SceneObject.Instantiate();
        copy.Name = typeof(T).FullName!;
        Singleton<T>.Instance = copy.GetComponent<T>();
    }
}
