namespace Game.Platform.Modules;

/// <summary>The settings of a runtime module, in an asset with the name of its type.</summary>
public abstract partial class ModuleData : DataAsset
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>The configuration object that the settings provide, if any.</summary>
    public virtual object? ConfigObject => null;

    /// <summary>The settings of a type: those that were set for this runtime, or else those for the platform.</summary>
    public static T? Load<T>() where T : ModuleData
    {
        if (Runtime.Current.Find<T>() is var given && given.Exists())
            return given;

        var variant = OperatingSystem.IsAndroid() ? "_Android" : OperatingSystem.IsIOS() ? "_iOS" : "";
        return Assets.Load<T>(typeof(T).Name + variant) is { } own && own.Exists() ? own : Assets.Load<T>();
    }
}
