using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>The crown of a tree, or another tall object. It becomes transparent while an animal is behind it.</summary>
public sealed partial class Canopy : Behaviour, IOrnament
{
    [Dependency] private partial SightLine SightLine { get; }

    private const float FadeSpeed = 8;

    [Field] private float _radius = 1.5f;
    [Field] private float _height = 2.8f;

    /// <summary>Horizontal offset of the crown, for a trunk that leans.</summary>
    [Field] private Vector2 _lean;

    /// <summary>Radius of the crown in world units.</summary>
    public float Reach => _radius * Transform.LocalScale.X;

    /// <summary>Whether to hide the canopy completely, to show the inside of the house below it.</summary>
    public bool IsHidden { get; set; }

    private Renderer _renderer = null!;
    private Vector3 _crown;
    private bool _isRoof;
    private MaterialPropertyBlock? _block;
    private float _opacity = 1;

    protected override void Start()
    {
        _renderer = GetComponentInChildren<MeshRenderer>()!;
        _isRoof = GetComponentInParent<BuildingController>().Exists();

        // Objects this tall never move, so the position is computed once.
        _crown = Transform.Position + Vector3.Transform(new Vector3(_lean.X, _height, _lean.Y) * Transform.LocalScale.X, Transform.Rotation);
    }

    protected override void Update()
    {
        var target = IsHidden ? 0 : SightLine.OpacityOf(_crown, Reach, _isRoof);
        if (_opacity == target)
            return;

        var step = FadeSpeed * Runtime.Current.Time.Delta;
        _opacity = _opacity < target ? MathF.Min(target, _opacity + step) : MathF.Max(target, _opacity - step);
        if (!_block.Exists())
            _block = new MaterialPropertyBlock();

        _block.SetFloat("_Opacity", _opacity);
        _renderer.SetPropertyBlock(_opacity < 1 ? _block : null);
    }
}
