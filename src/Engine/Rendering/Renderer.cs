using System.Numerics;

namespace Engine.Rendering;

/// <summary>A component that cameras draw.</summary>
public abstract partial class Renderer : Component
{
    [Dependency] private partial RenderSystem Rendering { get; }

    [Field(Alias = "material")] private Material[] _materials = [];
    [Field] public partial string SortingLayer { get; set; } = SortingLayers.Default;

    /// <summary>The order within the sorting layer; higher is drawn later.</summary>
    [Field] public int SortingOrder { get; set => field = Math.Clamp(value, short.MinValue, short.MaxValue); }
    [Field] public ShadowCasting Shadows { get; set; } = ShadowCasting.On;
    [Field] public bool ReceivesShadows { get; set; } = true;

    private bool _ownsMaterials;
    private MaterialPropertyBlock? _block;

    /// <summary>Property blocks for single materials, by the material's index.</summary>
    private MaterialPropertyBlock?[] _blocks = [];
    private Bounds _worldBounds;
    private int _boundsVersion = -1;
    private int? _layerValue;
    private Transform? _followed;
    private Action? _onPoseChanged;

    /// <summary>The box in the world by which cameras cull the renderer; a renderer without content has a small box around its object.</summary>
    public virtual Bounds Bounds
    {
        get
        {
            if (_boundsVersion != Transform.Version)
            {
                _boundsVersion = Transform.Version;
                _worldBounds = LocalBounds.Transform(Transform.LocalToWorld);
            }

            return _worldBounds;
        }
    }

    /// <summary>The box in the object's local space.</summary>
    public virtual Bounds LocalBounds => new(Vector3.Zero, new Vector3(0.5f));

    /// <summary>True while at least one camera sees the bounds.</summary>
    public bool IsVisible { get; private set; }

    /// <summary>
    /// The materials, which other renderers may share: a change affects all of them. Do not change an array after assigning it.
    /// </summary>
    public IReadOnlyList<Material> SharedMaterials
    {
        get => _materials;
        set
        {
            DropOwnMaterials();
            // Arrays are not copied, because pooled effects assign their materials with every use.
            _materials = value as Material[] ?? [.. value];
        }
    }

    public Material? SharedMaterial
    {
        get => _materials.Length > 0 ? _materials[0] : null;
        set => SharedMaterials = value.Exists() ? [value, .. _materials.Skip(1)] : [];
    }

    /// <summary>Copies of the materials that belong to this renderer alone, made at the first call.</summary>
    public IReadOnlyList<Material> Materials
    {
        get
        {
            if (!_ownsMaterials)
            {
                _materials = [.. _materials.Select(static shared => new Material(shared))];
                _ownsMaterials = true;
            }

            return _materials;
        }
        set => SharedMaterials = value;
    }

    public Material? Material
    {
        get => Materials.Count > 0 ? Materials[0] : null;
        set => SharedMaterial = value;
    }

    internal int SortingLayerValue => _layerValue ??= Rendering.SortingLayers.ValueOf(SortingLayer);
    internal int LastSeenFrame { get; set; } = -1;

    /// <summary>The cell of the renderer index that contains the renderer, and its index in that cell; null while it is disabled.</summary>
    internal RendererCell? Cell { get; set; }
    internal int Slot { get; set; }

    /// <summary>The frame since which the transform has not changed, with the transform's version.</summary>
    internal int RestsSince { get; set; }
    internal int RestVersion { get; set; }

    /// <summary>The renderer's own shader values, which take precedence over the material's; null unless set.</summary>
    protected internal MaterialPropertyBlock? PropertyBlock => _block.Exists() && !_block.IsEmpty ? _block : null;

    /// <summary>Copies the block's values into the renderer; null removes them.</summary>
    public void SetPropertyBlock(MaterialPropertyBlock? block) => Take(ref _block, block);

    /// <summary>Copies the block's values for one of the materials, which then ignores the values for the whole renderer.</summary>
    public void SetPropertyBlock(MaterialPropertyBlock? block, int material)
    {
        if (material >= _blocks.Length)
            Array.Resize(ref _blocks, material + 1);

        Take(ref _blocks[material], block);
    }

    /// <summary>Replaces the block's content by the renderer's own values.</summary>
    public void GetPropertyBlock(MaterialPropertyBlock block) => Give(_block, block);

    /// <summary>Replaces the block's content by the renderer's values for one of its materials.</summary>
    public void GetPropertyBlock(MaterialPropertyBlock block, int material) => Give(material < _blocks.Length ? _blocks[material] : null, block);

    /// <summary>The values that apply to one of the materials: its own, or else those for the whole renderer.</summary>
    internal MaterialPropertyBlock? PropertyBlockOf(int material) =>
        material < _blocks.Length && _blocks[material] is { IsEmpty: false } own ? own : PropertyBlock;

    /// <summary>Adds the renderer's draw calls for one camera or shadow map; called only when the bounds are in view.</summary>
    protected internal abstract void Draw(DrawList list);

    /// <summary>
    /// Whether the bounds change only with the transform or after a call of <see cref="RefreshBounds"/>. While such a renderer does not
    /// move, it costs nothing outside of the cameras' views.
    /// </summary>
    protected internal virtual bool KeepsBounds => false;

    /// <summary>Must be called after the local bounds changed.</summary>
    protected void RefreshBounds()
    {
        _boundsVersion = -1;
        if (Cell != null)
            Rendering.Index.Disturb(this);
    }

    /// <summary>Discards the cached bounds without moving the renderer to another cell, so it is safe while cameras cull.</summary>
    private protected void ForgetBounds() => _boundsVersion = -1;

    /// <summary>Starts or stops watching for a movement of the object, after which the renderer must leave its cell.</summary>
    internal void FollowPose(bool follow)
    {
        if (_followed.Exists())
            _followed.PoseChanged -= _onPoseChanged;

        _followed = follow ? Transform : null;
        if (follow)
            Transform.PoseChanged += _onPoseChanged ??= () => Rendering.Index.Disturb(this);
    }

    partial void OnSortingLayerChanged() => _layerValue = null;

    internal void SetVisible(bool visible)
    {
        if (IsVisible == visible)
            return;

        IsVisible = visible;
        // Many renderers enter and leave the view in every frame and few have observers, so this loop avoids an allocation.
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not IVisibilityObserver observer)
                continue;

            if (visible)
                observer.OnBecameVisible();
            else
                observer.OnBecameInvisible();
        }
    }

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        if (on)
        {
            Rendering.Index.Add(this);
            return;
        }

        Rendering.Index.Remove(this);
        SetVisible(false);
    }

    protected override void OnDestroy()
    {
        DropOwnMaterials();
        base.OnDestroy();
    }

    private static void Take(ref MaterialPropertyBlock? own, MaterialPropertyBlock? block)
    {
        if (!block.Exists())
        {
            if (own.Exists())
                own.Clear();

            return;
        }

        if (!own.Exists())
            own = new MaterialPropertyBlock();

        own.CopyPropertiesFrom(block);
    }

    private static void Give(MaterialPropertyBlock? own, MaterialPropertyBlock block)
    {
        if (own.Exists())
            block.CopyPropertiesFrom(own);
        else
            block.Clear();
    }

    private void DropOwnMaterials()
    {
        if (!_ownsMaterials)
            return;

        _ownsMaterials = false;
        foreach (var material in _materials)
            material.DestroyNow();
    }
}
