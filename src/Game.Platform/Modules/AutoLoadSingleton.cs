namespace Game.Platform.Modules;

/// <summary>A module that comes from the template of its full name when it is first asked for.</summary>
public abstract partial class AutoLoadSingleton<T> : Singleton<T> where T : AutoLoadSingleton<T>
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>The one instance, made if need be; none while the program ends, or without a fitting template.</summary>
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

    /// <summary>The same for a routine, which reads the template without holding up the frame.</summary>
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
