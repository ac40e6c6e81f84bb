namespace Game.Platform.Modules;

/// <summary>The settings of a runtime module, an asset that is named after its type.</summary>
public abstract partial class ModuleData : DataAsset
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>What the settings hand out as their configuration, if they do.</summary>
    public virtual object? ConfigObject => null;

    /// <summary>The settings of a type: those that somebody has put in place, else those made for the running platform.</summary>
    public static T? Load<T>() where T : ModuleData
    {
        if (Runtime.Current.Find<T>() is var given && given.Exists())
            return given;

        var variant = OperatingSystem.IsAndroid() ? "_Android" : OperatingSystem.IsIOS() ? "_iOS" : "";
        return Assets.Load<T>(typeof(T).Name + variant) is { } own && own.Exists() ? own : Assets.Load<T>();
    }
}
