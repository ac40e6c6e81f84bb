using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Neighbouring quads of a canvas that share material and texture.</summary>
internal sealed class CanvasBatch
{
    private readonly MaterialPropertyBlock _block = new();
    private Texture? _texture;

    public Material Material { get; private set; } = null!;
    public int FirstIndex { get; private set; }

    /// <summary>None while the material's own texture will do.</summary>
    public MaterialPropertyBlock? Block => _texture.Exists() ? _block : null;

    public void Begin(Material material, int firstIndex)
    {
        Material = material;
        FirstIndex = firstIndex;
        _texture = null;
    }

    /// <summary>Takes a texture on; false if the batch already shows another one.</summary>
    public bool TryShow(Texture? texture)
    {
        if (!texture.Exists() || ReferenceEquals(texture, _texture))
            return true;

        if (_texture.Exists())
            return false;

        _texture = texture;
        if (!ReferenceEquals(_block.GetTexture(ShaderProperty.MainTexture), texture))
            _block.SetTexture(ShaderProperty.MainTexture, texture);
        return true;
    }
}
