namespace Game.Platform.Modules;

/// <summary>A configuration of which the game has exactly one, an asset named after its type in the folder "Configs".</summary>
public abstract partial class SingletonConfig<T> : DataAsset where T : SingletonConfig<T>
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial State Shared { get; }

    /// <summary>The configuration; none as long as there is no such asset.</summary>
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
