namespace Engine.Rendering;

/// <summary>Draws a mesh at its object's place, with one material for each sub-mesh.</summary>
public partial class MeshRenderer : Renderer
{
    private int _meshVersion;

    /// <summary>The asset that provides the mesh; a headless program never makes the mesh.</summary>
    [Field] public partial IMeshSource? Source { get; set; }

    /// <summary>The mesh; reading the property may make it.</summary>
    public Mesh? Mesh
    {
        get => Source.Exists() ? Source.Mesh : null;
        set => Source = value;
    }

    public override Bounds LocalBounds
    {
        get
        {
            var mesh = Mesh;
            return mesh.Exists() ? mesh.Bounds : base.LocalBounds;
        }
    }

    public override Bounds Bounds
    {
        get
        {
            var mesh = Mesh;
            if (mesh.Exists() && _meshVersion != mesh.Version)
            {
                _meshVersion = mesh.Version;
                ForgetBounds();
            }

            return base.Bounds;
        }
    }

    protected internal override bool KeepsBounds
    {
        get
        {
            var mesh = Mesh;
            return mesh.Exists() && !mesh.IsDynamic && mesh.IndexCount > 0;
        }
    }

    partial void OnSourceChanged() => RefreshBounds();

    protected internal override void Draw(DrawList list)
    {
        var mesh = Mesh;
        if (mesh.Exists())
            list.AddMesh(this, mesh, Transform.LocalToWorld);
    }
}
