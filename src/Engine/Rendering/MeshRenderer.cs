namespace Engine.Rendering;

/// <summary>Draws a mesh where its object stands, one material for each sub-mesh.</summary>
public partial class MeshRenderer : Renderer
{
    [Field] public partial Mesh? Mesh { get; set; }

    private int _meshVersion;

    public override Bounds LocalBounds => Mesh.Exists() ? Mesh.Bounds : base.LocalBounds;

    public override Bounds Bounds
    {
        get
        {
            if (Mesh.Exists() && _meshVersion != Mesh.Version)
            {
                _meshVersion = Mesh.Version;
                ForgetBounds();
            }

            return base.Bounds;
        }
    }

    protected internal override bool KeepsBounds => Mesh.Exists() && Mesh is { IsDynamic: false, IndexCount: > 0 };

    partial void OnMeshChanged() => RefreshBounds();

    protected internal override void Draw(DrawList list)
    {
        if (Mesh.Exists())
            list.AddMesh(this, Mesh, Transform.LocalToWorld);
    }
}
