using System.Numerics;
using Engine.Rendering;

namespace Engine.Particles;

/// <summary>Draws a ribbon behind a moving object.</summary>
public sealed partial class TrailRenderer : Renderer
{
    [Dependency] private partial ParticleWorld World { get; }

    private readonly TrailPath _path = new();
    private readonly RibbonMesh _ribbon = new();

    public TrailRenderer() => Shadows = ShadowCasting.Off;

    /// <summary>Seconds until a point of the ribbon disappears.</summary>
    [Field] public float Time { get; set; } = 1;

    /// <summary>The width along the ribbon, from the object at 0 to the end at 1.</summary>
    [Field(Alias = "width")] public AnimationCurve WidthCurve { get; set; } = AnimationCurve.One;
    [Field] public float WidthMultiplier { get; set; } = 1;

    [Field(Alias = "color")] public Gradient ColorGradient { get; set; } = new(Color.White, Color.White);
    [Field] public float MinVertexDistance { get; set; } = 0.1f;

    /// <summary>Whether the ribbon grows; while off, it fades out.</summary>
    [Field] public bool Emitting { get; set; } = true;

    /// <summary>Whether the object is destroyed after its ribbon has faded out.</summary>
    [Field] public bool Autodestruct { get; set; }
    [Field] public TrailTextureMode TextureMode { get; set; }

    public int PositionCount => _path.Count;

    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds(Transform.Position, default);
            for (var i = 0; i < _path.Count; i++)
                bounds = bounds.Encapsulate(_path[i]);

            return bounds.Expand(WidthMultiplier);
        }
    }

    public Vector3 GetPosition(int index) => _path[index];

    /// <summary>Removes the whole ribbon at once, for example before the object is moved to another place.</summary>
    public void Clear() => _path.Clear();

    internal void Follow(double time)
    {
        _path.Life = Time;
        var hadPoints = _path.Count > 0;
        _path.Forget(time);
        if (Emitting)
            _path.Follow(Transform.Position, time, MinVertexDistance);
        else if (Autodestruct && hadPoints && _path.Count == 0)
            SceneObject.Destroy();
    }

    protected internal override void Draw(DrawList list)
    {
        if (list.IsShadowMap || _path.Count < 2 || !SharedMaterial.Exists())
            return;

        (_path.Width, _path.Color) = (WidthMultiplier, Color.White);
        _ribbon.Begin(list.ViewPosition, Matrix4x4.Identity);
        _ribbon.Add(_path, new MinMaxCurve(1, WidthCurve), ColorGradient, TextureMode);
        _ribbon.End();
        list.Add(this, _ribbon.Mesh, 0, SharedMaterial, Matrix4x4.Identity, PropertyBlock);
    }

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        if (on)
        {
            World.Add(this);
            return;
        }

        World.Remove(this);
        Clear();
    }

    protected override void OnDestroy()
    {
        _ribbon.Mesh.DestroyNow();
        base.OnDestroy();
    }
}
