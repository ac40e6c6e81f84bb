namespace Engine.Rendering;

/// <summary>Draws a mesh where its object stands, one material for each sub-mesh.</summary>
public partial class MeshRenderer : Renderer
{
    [Field] private IMeshSource? _source;

    private int _meshVersion;

    /// <summary>What is drawn; asking for it may make it.</summary>
    public Mesh? Mesh
    {
        get => _source.Exists() ? _source.Mesh : null;
        set => Source = value;
    }

    /// <summary>Where the mesh comes from; a program that draws nothing never asks there.</summary>
    public IMeshSource? Source
    {
        get => _source;
        set
        {
            _source = value;
            RefreshBounds();
        }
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
                RefreshBounds();
            }

            return base.Bounds;
        }
    }

    protected internal override void Draw(DrawList list)
    {
        var mesh = Mesh;
        if (mesh.Exists())
            list.AddMesh(this, mesh, Transform.LocalToWorld);
    }
}
