using Engine.Network;

namespace Thicket.Views;

/// <summary>Shows content in a separate scene and rebuilds it whenever a file changes. For a match, the program restarts instead.</summary>
internal sealed partial class ShownContent : Behaviour
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial NetworkServer Server { get; }

    private Func<bool> _build = null!;
    private Scene _stage = null!;
    private bool _isOutdated;

    /// <summary>Whether the program has ended because a match must restart.</summary>
    public bool WantsNewStart { get; private set; }

    /// <param name="build">Creates the objects. Returns false if there is nothing to show.</param>
    public static bool Show(Func<bool> build)
    {
        var shown = new SceneObject(nameof(ShownContent)).AddComponent<ShownContent>();
        shown._build = build;
        return shown.Build();
    }

    protected override void Start()
    {
        Assets.Watch(Assets.Main);
        Assets.Reloaded += _ => _isOutdated = true;
    }

    protected override void Update()
    {
        if (!_isOutdated)
            return;

        _isOutdated = false;
        if (Server.IsActive)
        {
            WantsNewStart = true;
            Runtime.Current.Quit();
            return;
        }

        Runtime.Current.Scenes.UnloadNow(_stage);
        Build();
    }

    private bool Build()
    {
        var scenes = Runtime.Current.Scenes;
        _stage = scenes.Create("Stage");
        scenes.SetActive(_stage);
        return _build();
    }
}
