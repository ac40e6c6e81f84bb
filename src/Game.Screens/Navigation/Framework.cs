namespace Game.Screens.Navigation;

/// <summary>Knows the scene in which screens live.</summary>
public static partial class Framework
{
    [Dependency] private static partial Place Shared { get; }
    [Dependency] private static partial Ceremonies Ceremonies { get; }

    /// <summary>The scene in which screens are made; the active one until it is set.</summary>
    public static Scene RootScene
    {
        get
        {
            return Shared.Scene is { IsValid: true } scene ? scene : Shared.Scene = Ground;
        }
        set => Shared.Scene = value;
    }

    /// <summary>The active scene, for whatever outlives a ceremony: while one plays, that is the scene beneath it.</summary>
    public static Scene Ground => Ceremonies.Ground;

    private sealed class Place
    {
        public Scene? Scene { get; set; }
    }
}
