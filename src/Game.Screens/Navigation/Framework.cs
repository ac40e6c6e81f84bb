namespace Game.Screens.Navigation;

/// <summary>Holds the scene in which screens are created.</summary>
public static partial class Framework
{
    [Dependency] private static partial Place Shared { get; }
    [Dependency] private static partial Ceremonies Ceremonies { get; }

    /// <summary>The scene in which screens are created; the active scene until it is set.</summary>
    public static Scene RootScene
    {
        get
        {
            return Shared.Scene is { IsValid: true } scene ? scene : Shared.Scene = Ground;
        }
        set => Shared.Scene = value;
    }

    /// <summary>The scene for objects that must outlive a ceremony: the active scene, or the one beneath while a ceremony plays.</summary>
    public static Scene Ground => Ceremonies.Ground;

    private sealed class Place
    {
        public Scene? Scene { get; set; }
    }
}
