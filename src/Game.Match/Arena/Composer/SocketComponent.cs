namespace Game.Match.Arena;

/// <summary>A place in an arena whose content a variation can replace.</summary>
public sealed partial class SocketComponent : Behaviour
{
    [Dependency] private partial SocketSwapperManager SocketKits { get; }

    [Field] private SocketCategoryType? _socketCategory;
    [Field] private SocketVariationType? _socketVariation;

    /// <summary>Parent of the content that replaces the default.</summary>
    [Field] private SceneObject? _overrideSlot;

    /// <summary>The placeholder, which is visible only in the level editor.</summary>
    [Field] private SceneObject? _placeholderRoot;

    /// <summary>Content of the socket if no kit replaces it.</summary>
    [Field] private SceneObject? _defaultRoot;

    /// <summary>Content that is never replaced.</summary>
    [Field] private SceneObject? _alwaysOnRoot;

    /// <summary>Id by which kits refer to the socket.</summary>
    [Field] private string _sourceTemplateGuid = "";

    public SocketCategoryType? SocketCategory => _socketCategory;
    public SocketVariationType? SocketVariation => _socketVariation;
    public SceneObject? OverrideSlot => _overrideSlot;
    public SceneObject? PlaceholderRoot => _placeholderRoot;
    public SceneObject? DefaultRoot => _defaultRoot;
    public SceneObject? AlwaysOnRoot => _alwaysOnRoot;

    public bool CanInstantiateChildren => true;

    public string SceneObjectHierarchy => $"{SceneObject.Scene?.Name}: {PathTo(Transform)}";

    /// <summary>True inside another socket, where nothing can be replaced.</summary>
    public bool IsChildOfASocket
    {
        get
        {
            for (var above = Transform.Parent; above.Exists(); above = above.Parent)
            {
                if (above.GetComponent<SocketComponent>().Exists())
                    return true;
            }

            return false;
        }
    }

    /// <summary>Shows the content that the kits of the socket's scene define.</summary>
    public void ApplySocketOverride() =>
        ApplySocketOverride(SocketKits.GetSocketOverride(SceneObject.Scene?.Name ?? "", _sourceTemplateGuid));

    public void ApplySocketOverride(SocketKitSpec? socketKitToApply) =>
        ApplySocketOverride(SocketSwapperManager.GetSocketOverride(_sourceTemplateGuid, socketKitToApply));

    /// <summary>Replaces the default content by a template. Null restores the default.</summary>
    public void ApplySocketOverride(SceneObject? overrideTemplate)
    {
        if (IsChildOfASocket)
        {
            Log.Error($"Cannot override a Socket inside another socket - {SceneObjectHierarchy}");
            return;
        }

        SetPlaceholderActive(false);
        DestroyOverrideSlotChildren();
        SetDefaultActive(!overrideTemplate.Exists());
        if (!overrideTemplate.Exists())
            return;

        if (!_overrideSlot.Exists())
            _overrideSlot = new SceneObject("OverrideSlot", SceneObject);

        overrideTemplate.Instantiate(_overrideSlot);
    }

    public void SetPlaceholderActive(bool active) => SetActive(_placeholderRoot, active);

    public void SetDefaultActive(bool active) => SetActive(_defaultRoot, active);

    public void TogglePlaceholder() => SetPlaceholderActive(_placeholderRoot.Exists() && !_placeholderRoot.ActiveSelf);

    public void ToggleDefault() => SetDefaultActive(_defaultRoot.Exists() && !_defaultRoot.ActiveSelf);

    public void DestroyOverrideSlotChildren() => DestroyChildren(_overrideSlot);

    public void ClearDefault() => DestroyChildren(_defaultRoot);

    /// <summary>Makes the replacement the new default content.</summary>
    public void ReplaceDefaultWithOverride()
    {
        ClearDefault();
        if (!_defaultRoot.Exists())
        {
            DestroyOverrideSlotChildren();
            return;
        }

        while (_overrideSlot.Exists() && _overrideSlot.Transform.ChildCount > 0)
            _overrideSlot.Transform.GetChild(0).SetParent(_defaultRoot.Transform);

        SetDefaultActive(true);
        SetPlaceholderActive(false);
    }

    protected override void Awake()
    {
        SetPlaceholderActive(false);
        ApplySocketOverride();
    }

    internal static void DestroyChildren(SceneObject? parent)
    {
        while (parent.Exists() && parent.Transform.ChildCount > 0)
            parent.Transform.GetChild(0).SceneObject.DestroyNow();
    }

    private static void SetActive(SceneObject? root, bool active)
    {
        if (root.Exists())
            root.SetActive(active);
    }

    private static string PathTo(Transform transform) =>
        transform.Parent.Exists() ? $"{PathTo(transform.Parent)} => {transform.SceneObject.Name}" : transform.SceneObject.Name;
}
