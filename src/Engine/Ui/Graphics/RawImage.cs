using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws a texture, also one that a camera draws into.</summary>
[Widget(Value = "texture")]
public sealed partial class RawImage : Graphic
{
    [Field] private Texture? _texture;
    [Field] private Rect _uvRect = new(0, 0, 1, 1);
    [Field] private float _radius;

    public Texture? Texture
    {
        get => _texture.Exists() ? _texture : null;
        set
        {
            _texture = value;
            SetMeshDirty();
        }
    }

    /// <summary>The shown part of the texture, from 0 to 1.</summary>
    public Rect UvRect
    {
        get => _uvRect;
        set
        {
            _uvRect = value;
            SetMeshDirty();
        }
    }

    public override Texture? MainTexture => Texture;

    protected override void Build(QuadMesh mesh) => SpriteQuads.AddWhole(mesh, RectTransform.Rect, UvRect, _radius, Color);
}
