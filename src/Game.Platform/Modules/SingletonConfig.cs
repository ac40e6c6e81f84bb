namespace Game.Platform.Modules;

/// <summary>A configuration asset that exists only once. It has the name of its type, and lies in the folder "Configs".</summary>
public abstract partial class SingletonConfig<T> : DataAsset where T : SingletonConfig<T>
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial State Shared { get; }

    /// <summary>The configuration; none if the asset does not exist.</summary>
    public static T? I
    {
        get
        {
            if (!Shared.Config.Exists())
                Shared.Config = Assets.Load<T>($"Configs/{typeof(T).FullName}");

            return Shared.Config;
        }
    }

    private sealed class State
    {
        public T? Config { get; set; }
    }
}
