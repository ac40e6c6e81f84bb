/*
 * Inserts a centred root of the design's size between the canvas and its content while the window
 * is too wide, and takes it out again otherwise. Every resize runs the check, but content moves,
 * and the event is raised, only when the root is added or removed.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Platform.Ui;

/// <summary>Keeps the content of a canvas within the proportions of the design, centred in wider windows.</summary>
public sealed partial class ViewScreenAdapter : Behaviour
{
    private const string RootName = "RootView";

    private RectTransform? _rootView;

    [Dependency] private partial Screen Screen { get; }

    /// <summary>Raised with the new parent of the content.</summary>
    public event Action<Transform>? OnChangeScreenRoot;

    protected override void Awake()
    {
        Screen.Resized += Adapt;
        Adapt();
    }

    /// <summary>
    /// Ends the subscription made in Awake, so that the screen no longer calls a destroyed
    /// behaviour.
    /// </summary>
    protected override void OnDestroy() => Screen.Resized -= Adapt;

    private void Adapt()
    {
        if (ScreenSettings.IsExceededMaxScreenAspectRatio())
            AddRootView();
        else
            RemoveRootView();
    }

    private void AddRootView()
    {
        if (_rootView.Exists())
            return;

        // Listed before the root is created, or the root would be among the children to move into
        // itself.
        var content = ChildrenOf(Transform);
        _rootView = RectTransform.Create(RootName, Transform);
        _rootView.SceneObject.Layer = SceneObject.Layer;
        _rootView.Anchor = new Anchor(new Vector2(0.5f), new Vector2(0.5f), new Vector2(0.5f));
        _rootView.SizeDelta = new Vector2(ScreenScale.DesignWidth, ScreenScale.DesignHeight);
        Move(content, _rootView);
    }

    private void RemoveRootView()
    {
        if (!_rootView.Exists())
            return;

        var root = _rootView;
        _rootView = null;
        // The content must leave before the root is destroyed, or it would go with it.
        Move(ChildrenOf(root), Transform);
        root.SceneObject.Destroy();
    }

    private void Move(List<Transform> content, Transform root)
    {
        foreach (var child in content)
            child.SetParent(root, keepWorldPose: false);

        OnChangeScreenRoot?.Invoke(root);
    }

    /// <summary>
    /// Copies the children into a list, since moving them changes the child count and indices.
    /// </summary>
    private static List<Transform> ChildrenOf(Transform parent) => [.. Enumerable.Range(0, parent.ChildCount).Select(parent.GetChild)];
}
