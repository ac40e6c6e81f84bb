using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Something that a canvas draws as quads with a material.</summary>
public abstract partial class Graphic : UiBehaviour, IShapeObserver
{
    [Field] public partial Color Color { get; set; } = Color.White;

    /// <summary>The own material; without one the canvas uses its common one.</summary>
    [Field] public partial Material? Material { get; set; }

    /// <summary>Pointers meet the graphic instead of what lies behind it.</summary>
    [Field] public bool RaycastTarget { get; set; } = true;

    private Material? _drawnMaterial;
    private bool _isMeshDirty = true;
    private bool _isMaterialDirty = true;

    /// <summary>The texture that the quads show; none when they show no picture.</summary>
    public virtual Texture? MainTexture => null;

    internal QuadMesh Mesh { get; } = new();

    /// <summary>Rises with every new set of quads or material.</summary>
    internal int DrawVersion { get; private set; }

    public void SetMeshDirty() => _isMeshDirty = true;

    /// <summary>Asks the components beside the graphic for its material again before the next drawing.</summary>
    public void SetMaterialDirty() => _isMaterialDirty = true;

    public virtual void OnShapeChanged() => SetMeshDirty();

    /// <summary>True if a pointer at this point of the own space meets the graphic.</summary>
    public virtual bool Contains(Vector2 point) => RectTransform.Rect.Contains(point);

    /// <summary>Adds the quads, in the element's own space.</summary>
    protected abstract void Build(QuadMesh mesh);

    partial void OnMaterialChanged() => SetMaterialDirty();
    protected virtual void OnFieldChanged() => SetMeshDirty();

    protected override void OnEnable()
    {
        SetMeshDirty();
        SetMaterialDirty();
        RectTransform.TellCanvas();
    }

    protected override void OnDisable() => RectTransform.TellCanvas();

    /// <summary>Brings quads and material up to date; the canvas calls it before it draws.</summary>
    /// <param name="common">For graphics without an own material.</param>
    /// <param name="isSheer">The groups around the graphic let what lies behind it show.</param>
    internal void Refresh(Material common, bool isSheer)
    {
        if (isSheer != IsSheer)
        {
            IsSheer = isSheer;
            _isMeshDirty |= IsLayered;
        }

        if (_isMaterialDirty || !_drawnMaterial.Exists())
        {
            _isMaterialDirty = false;
            _drawnMaterial = ModifiedMaterial(Material.Exists() ? Material : common);
            DrawVersion++;
        }

        if (!_isMeshDirty && !IsMeshOutdated)
            return;

        _isMeshDirty = false;
        Mesh.Clear();
        Build(Mesh);
        ModifyMesh();
        DrawVersion++;
    }

    internal Material DrawnMaterial => _drawnMaterial!;

    private protected bool IsSheer { get; private set; }

    /// <summary>Some quads lie on others, which must not be seen through them.</summary>
    private protected virtual bool IsLayered => false;

    /// <summary>Something outside of the element made its quads wrong.</summary>
    private protected virtual bool IsMeshOutdated => false;

    private Material ModifiedMaterial(Material material)
    {
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is IMaterialModifier modifier && components[i].Enabled)
                material = modifier.GetModifiedMaterial(material);
        }

        return material;
    }

    private void ModifyMesh()
    {
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is IMeshModifier modifier && components[i].Enabled)
                modifier.ModifyMesh(Mesh);
        }
    }
}
