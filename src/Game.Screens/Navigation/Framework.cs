namespace Game.Screens.Navigation;

/// <summary>Knows the scene in which screens live.</summary>
public static partial class Framework
{
    [Dependency] private static partial Place Shared { get; }

    /// <summary>The scene that screens move to when they are made; the active one until it is set.</summary>
    public static Scene RootScene
    {
        get
        {
            return Shared.Scene is { IsValid: true } scene ? scene : Shared.Scene = Runtime.Current.Scenes.Active;
        }
        set => Shared.Scene = value;
    }

    private sealed class Place
    {
        public Scene? Scene { get; set; }
    }
}
