using Engine.Ui;
using Game.Platform.Ui;

namespace Game.Match.WorldHud;

/// <summary>The parent of the small displays that follow the characters of a match over the screen.</summary>
public sealed partial class GameplayWorldHUD : Behaviour
{
    public const string ObjectTag = "GameplayWorldHUD";

    private readonly List<BaseUIRendererBehaviour> _addedUiRenderer = [];
    private RectTransform? _rootTransform;

    public Rect RootTransformRect => _rootTransform.Exists() ? _rootTransform.Rect : default;

    /// <summary>Adds a display, or keeps it until the parent exists.</summary>
    public void AddUIRenderer(BaseUIRendererBehaviour element)
    {
        if (_rootTransform.Exists())
            element.Transform.SetParent(_rootTransform, keepWorldPose: false);
        else
            _addedUiRenderer.Add(element);
    }

    protected override void Start()
    {
        var adapter = GetComponent<ViewScreenAdapter>();
        if (adapter.Exists())
            adapter.OnChangeScreenRoot += OnChangeScreenRoot;

        var root = Transform.Find("RootView");
        OnChangeScreenRoot(root.Exists() ? root : Transform);
    }

    private void OnChangeScreenRoot(Transform root)
    {
        _rootTransform = (RectTransform)root;
        foreach (var element in _addedUiRenderer)
        {
            if (element.Exists())
                AddUIRenderer(element);
        }

        _addedUiRenderer.Clear();
    }
}
