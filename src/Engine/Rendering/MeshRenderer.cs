namespace Engine.Rendering;

/// <summary>Draws a mesh where its object stands, one material for each sub-mesh.</summary>
public partial class MeshRenderer : Renderer
{
    [Field] private Mesh? _mesh;

    private int _meshVersion;

    public Mesh? Mesh
    {
        get => _mesh;
        set
        {
            _mesh = value;
            RefreshBounds();
        }
    }

    public override Bounds LocalBounds => _mesh.Exists() ? _mesh.Bounds : base.LocalBounds;

    public override Bounds Bounds
    {
        get
        {
            if (_mesh.Exists() && _meshVersion != _mesh.Version)
            {
                _meshVersion = _mesh.Version;
                RefreshBounds();
            }

            return base.Bounds;
        }
    }

    protected internal override void Draw(DrawList list)
    {
        if (_mesh.Exists())
            list.AddMesh(this, _mesh, Transform.LocalToWorld);
    }
}
