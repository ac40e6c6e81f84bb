namespace Game.Screens.Navigation;

/// <summary>Knows the scene in which screens live.</summary>
public static class Framework
{
    /// <summary>The scene that screens move to when they are made; the active one until it is set.</summary>
    public static Scene RootScene
    {
        get
        {
            var place = Runtime.Current.Get<Place>();
            return place.Scene is { IsValid: true } scene ? scene : place.Scene = Runtime.Current.Scenes.Active;
        }
        set => Runtime.Current.Get<Place>().Scene = value;
    }

    private sealed class Place
    {
        public Scene? Scene { get; set; }
    }
}
