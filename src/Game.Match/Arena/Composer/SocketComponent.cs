namespace Game.Match.Arena;

/// <summary>A place whose content variations of an arena may exchange.</summary>
public sealed partial class SocketComponent : Behaviour
{
    [Dependency] private partial SocketSwapperManager SocketKits { get; }

    [Field] private SocketCategoryType? _socketCategory;
    [Field] private SocketVariationType? _socketVariation;

    /// <summary>Where what takes the place of the default content stands.</summary>
    [Field] private SceneObject? _overrideSlot;

    /// <summary>Shown only while arenas are built.</summary>
    [Field] private SceneObject? _placeholderRoot;

    /// <summary>What the socket holds unless a kit says otherwise.</summary>
    [Field] private SceneObject? _defaultRoot;

    /// <summary>What the socket leaves alone.</summary>
    [Field] private SceneObject? _alwaysOnRoot;

    /// <summary>The name by which kits know the socket.</summary>
    [Field] private string _sourceTemplateGuid = "";

    public SocketCategoryType? SocketCategory => _socketCategory;
    public SocketVariationType? SocketVariation => _socketVariation;
    public SceneObject? OverrideSlot => _overrideSlot;
    public SceneObject? PlaceholderRoot => _placeholderRoot;
    public SceneObject? DefaultRoot => _defaultRoot;
    public SceneObject? AlwaysOnRoot => _alwaysOnRoot;

    public bool CanInstantiateChildren => true;

    public string SceneObjectHierarchy => $"{SceneObject.Scene?.Name}: {PathTo(Transform)}";

    /// <summary>True inside of another socket, where nothing is exchanged.</summary>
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

    /// <summary>Shows what the kits of the socket's scene say.</summary>
    public void ApplySocketOverride() =>
        ApplySocketOverride(SocketKits.GetSocketOverride(SceneObject.Scene?.Name ?? "", _sourceTemplateGuid));

    public void ApplySocketOverride(SocketKitSpec? socketKitToApply) =>
        ApplySocketOverride(SocketSwapperManager.GetSocketOverride(_sourceTemplateGuid, socketKitToApply));

    /// <summary>Puts a template in place of the default content; none brings that back.</summary>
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

    /// <summary>Makes what took the default content's place the default content.</summary>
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
