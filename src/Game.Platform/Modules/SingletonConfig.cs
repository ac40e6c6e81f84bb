namespace Game.Platform.Modules;

/// <summary>A configuration of which the game has exactly one, an asset named after its type in the folder "Configs".</summary>
public abstract class SingletonConfig<T> : DataAsset where T : SingletonConfig<T>
{
    /// <summary>The configuration; none as long as there is no such asset.</summary>
    public static T? I
    {
        get
        {
            var state = Runtime.Current.Get<State>();
            if (!state.Config.Exists())
                state.Config = AssetDatabase.Current.Load<T>($"Configs/{typeof(T).FullName}");

            return state.Config;
        }
    }

    private sealed class State
    {
        public T? Config { get; set; }
    }
}
