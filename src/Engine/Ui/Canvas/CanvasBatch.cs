using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Consecutive quads of a canvas with the same material, texture and mask, drawn in one call.</summary>
internal sealed class CanvasBatch
{
    private static readonly int MaskTexture = ShaderProperty.ToId("_MaskTex");
    private static readonly int MaskShape = ShaderProperty.ToId("_MaskShape");
    private static readonly int MaskX = ShaderProperty.ToId("_MaskX");
    private static readonly int MaskY = ShaderProperty.ToId("_MaskY");

    private readonly MaterialPropertyBlock _block = new();
    private MaskOutline _outline;
    private Texture? _texture;

    public Material Material { get; private set; } = null!;
    public int FirstIndex { get; private set; }

    /// <summary>The shader values of the batch; null if the material's own values suffice.</summary>
    public MaterialPropertyBlock? Block => _texture.Exists() || _outline != default ? _block : null;

    public bool Fits(Material material, in MaskOutline outline) => ReferenceEquals(Material, material) && _outline == outline;

    public void Begin(Material material, in MaskOutline outline, int firstIndex)
    {
        Material = material;
        FirstIndex = firstIndex;
        _texture = null;
        _outline = outline;
        _block.SetVector(MaskShape, outline.Shape);
        _block.SetVector(MaskX, outline.X);
        _block.SetVector(MaskY, outline.Y);
        SetTexture(MaskTexture, outline.Texture);
        SetTexture(ShaderProperty.MainTexture, null);
    }

    /// <summary>Sets the texture; false if the batch already uses another one.</summary>
    public bool TryShow(Texture? texture)
    {
        if (!texture.Exists() || ReferenceEquals(texture, _texture))
            return true;

        if (_texture.Exists())
            return false;

        _texture = texture;
        SetTexture(ShaderProperty.MainTexture, texture);
        return true;
    }

    /// <summary>Removes references to textures.</summary>
    public void Release()
    {
        _texture = null;
        _outline = default;
        SetTexture(MaskTexture, null);
        SetTexture(ShaderProperty.MainTexture, null);
    }

    private void SetTexture(int id, Texture? texture)
    {
        if (!ReferenceEquals(_block.GetTexture(id), texture))
            _block.SetTexture(id, texture);
    }
}
