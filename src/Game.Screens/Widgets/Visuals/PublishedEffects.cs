using Game.Platform.Assets;

namespace Game.Screens.Widgets;

/// <summary>Plays effects that are published under these names, such as snow in winter: <c>&lt;PublishedEffects names="home_snow, home_leaves"/&gt;</c>.</summary>
public sealed partial class PublishedEffects : Behaviour
{
    [Field] private List<string> _names = [];

    private readonly List<IDisposable> _following = [];

    protected override void Awake()
    {
        foreach (var name in _names)
            _following.Add(new Reaction<SceneObject?>(this, () => GameTemplatesAssetGroupManager.Instance.TryGetTemplate(name, out var template) ? template : null, Play));
    }

    /// <remarks>Published assets live as long as the program. Their observers would keep the page in memory.</remarks>
    protected override void OnDestroy() => _following.ForEach(static one => one.Dispose());

    private void Play(SceneObject? template)
    {
        if (template.Exists())
            template.Instantiate(SceneObject);
    }
}
