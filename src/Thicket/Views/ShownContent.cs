using Engine.Network;

namespace Thicket.Views;

/// <summary>Keeps what is being looked at in a scene of its own, and builds it anew whenever a file changes; a match needs a new program for that.</summary>
internal sealed partial class ShownContent : Behaviour
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial NetworkServer Server { get; }

    private Func<bool> _build = null!;
    private Scene _stage = null!;
    private bool _isOutdated;

    /// <summary>It has ended because it shows a match that has to begin anew.</summary>
    public bool WantsNewStart { get; private set; }

    /// <param name="build">Makes the objects; false when there is nothing to show.</param>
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
