using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The base class of elements that a canvas draws as quads with a material.</summary>
public abstract partial class Graphic : UiBehaviour, IShapeObserver
{
    [Field] public partial Color Color { get; set; } = Color.White;

    /// <summary>The graphic's own material; null for the canvas's common one.</summary>
    [Field] public partial Material? Material { get; set; }

    /// <summary>Whether the graphic receives pointer events, instead of the elements behind it. Solid panels in a button always press the button.</summary>
    [Field] public bool RaycastTarget { get; set; } = true;

    private Material? _drawnMaterial;
    private bool _isMeshDirty = true;
    private bool _isMaterialDirty = true;

    /// <summary>The texture of the quads; null if they show no picture.</summary>
    public virtual Texture? MainTexture => null;

    internal QuadMesh Mesh { get; } = new();

    /// <summary>Increases when the quads or the material change.</summary>
    internal int DrawVersion { get; private set; }

    public void SetMeshDirty() => _isMeshDirty = true;

    /// <summary>Lets the <see cref="IMaterialModifier"/> components on the element update the material before the next drawing.</summary>
    public void SetMaterialDirty() => _isMaterialDirty = true;

    public virtual void OnShapeChanged() => SetMeshDirty();

    /// <summary>Whether a pointer at this point, in local space, hits the graphic.</summary>
    public virtual bool Contains(Vector2 point) => RectTransform.Rect.Contains(point);

    /// <summary>Adds the quads, in the element's local space.</summary>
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

    /// <summary>Updates quads and material; the canvas calls it before drawing.</summary>
    /// <param name="common">The material for graphics without one of their own.</param>
    /// <param name="isSheer">Whether the groups around the graphic make it translucent.</param>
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

    /// <summary>Whether quads overlap, so that a translucent graphic needs other quads to hide the lower ones.</summary>
    private protected virtual bool IsLayered => false;

    /// <summary>Whether the quads are invalid for a reason outside of the element.</summary>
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
