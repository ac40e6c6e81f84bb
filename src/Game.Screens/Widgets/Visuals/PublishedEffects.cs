using Game.Platform.Assets;

namespace Game.Screens.Widgets;

/// <summary>Lets effects play that the makers can publish under these names, such as snow in winter: <c>&lt;PublishedEffects names="home_snow, home_leaves"/&gt;</c>.</summary>
public sealed partial class PublishedEffects : Behaviour
{
    [Field] private List<string> _names = [];

    private readonly List<IDisposable> _following = [];

    protected override void Awake()
    {
        foreach (var name in _names)
            _following.Add(new Reaction<SceneObject?>(this, () => GameTemplatesAssetGroupManager.Instance.TryGetTemplate(name, out var template) ? template : null, Play));
    }

    /// <remarks>What is published lives as long as the program, and would keep home alive with it.</remarks>
    protected override void OnDestroy() => _following.ForEach(static one => one.Dispose());

    private void Play(SceneObject? template)
    {
        if (template.Exists())
            template.Instantiate(SceneObject);
    }
}
