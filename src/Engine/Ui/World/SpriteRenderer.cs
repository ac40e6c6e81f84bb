using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws a sprite as a flat picture in the world, its middle where the object stands.</summary>
public sealed partial class SpriteRenderer : Renderer
{
    [Field] private Sprite? _sprite;
    [Field] private Color _color = Color.White;
    [Field] private float _height = 1;

    private readonly QuadMesh _quads = new();
    private readonly Mesh _mesh = new();
    private readonly MaterialPropertyBlock _shown = new();
    private bool _isBuilt;

    public SpriteRenderer() => Shadows = ShadowCasting.Off;

    public Sprite? Sprite
    {
        get => _sprite.Exists() ? _sprite : null;
        set => Set(ref _sprite, value);
    }

    public Color Color
    {
        get => _color;
        set => Set(ref _color, value);
    }

    /// <summary>The picture's height in the object's own space; the width keeps its proportions.</summary>
    public float Height
    {
        get => _height;
        set => Set(ref _height, value);
    }

    public override Bounds LocalBounds => new(Vector3.Zero, new Vector3(Size / 2, 0));

    protected override void OnDestroy()
    {
        _mesh.DestroyNow();
        base.OnDestroy();
    }

    protected internal override void Draw(DrawList list)
    {
        if (list.IsShadowMap || Sprite is not { Texture: { } texture } sprite)
            return;

        if (!_isBuilt)
            Build(sprite);

        GetPropertyBlock(_shown);
        _shown.SetTexture(ShaderProperty.MainTexture, texture);
        var material = SharedMaterial.Exists() ? SharedMaterial : Runtime.Current.Get<WorldMaterials>().Pictures;
        list.Add(this, _mesh, 0, material, Transform.LocalToWorld, _shown);
    }

    private Vector2 Size => Sprite is { Pixels: { Height: > 0 } pixels } ? new Vector2(_height * pixels.Width / pixels.Height, _height) : Vector2.Zero;

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        _isBuilt = false;
        RefreshBounds();
    }

    private void Build(Sprite sprite)
    {
        _isBuilt = true;
        var size = Size;
        _quads.Clear();
        _quads.AddPicture(new Rect(-size / 2, size), sprite.Uv, _color, sprite.Uv);
        _quads.CopyTo(_mesh);
    }
}
