/*
 * Keeps one quad mesh per renderer and rebuilds it lazily. A field change only clears _isBuilt and
 * refreshes the bounds; the next Draw outside a shadow map that finds a sprite with a texture
 * calls Build. Position and texture are passed with each draw, so moving the object needs no
 * rebuild.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws a sprite as a flat picture in the world, centred on its object.</summary>
public sealed partial class SpriteRenderer : Renderer
{
    [Dependency] private partial WorldMaterials CommonMaterials { get; }

    [Field] public partial Sprite? Sprite { get; set; }
    [Field] public partial Color Color { get; set; } = Color.White;

    /// <summary>The picture's height in the object's local space; the width keeps the aspect ratio.</summary>
    [Field] public partial float Height { get; set; } = 1;

    private readonly QuadMesh _quads = new();
    private readonly Mesh _mesh = new();
    private readonly MaterialPropertyBlock _shown = new();
    private bool _isBuilt;

    public SpriteRenderer() => Shadows = ShadowCasting.Off;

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
        var material = SharedMaterial.Exists() ? SharedMaterial : CommonMaterials.Pictures;
        list.Add(this, _mesh, 0, material, Transform.LocalToWorld, _shown);
    }

    /// <summary>
    /// With Height 2, a sprite of 64 x 32 pixels gives 4 x 2. No sprite or a pixel height of zero
    /// gives zero, which avoids the division.
    /// </summary>
    private Vector2 Size => Sprite is { Pixels: { Height: > 0 } pixels } ? new Vector2(Height * pixels.Width / pixels.Height, Height) : Vector2.Zero;

    private void OnFieldChanged()
    {
        _isBuilt = false;
        RefreshBounds();
    }

    private void Build(Sprite sprite)
    {
        _isBuilt = true;
        var size = Size;
        _quads.Clear();
        // Starting at minus half the size centres the quad on the origin, matching LocalBounds,
        // which relies on the same Size.
        _quads.AddPicture(new Rect(-size / 2, size), sprite.Uv, Color, sprite.Uv);
        _quads.CopyTo(_mesh);
    }
}
