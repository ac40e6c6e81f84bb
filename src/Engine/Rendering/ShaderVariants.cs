namespace Engine.Rendering;

/// <summary>Materials whose shaders are compiled together in advance, so that their first frame does not stall.</summary>
public sealed partial class ShaderVariants : DataAsset
{
    [Dependency] private partial IRenderDevice? RenderDevice { get; }

    [Field] private Material[] _materials = [];

    public IReadOnlyList<Material> Materials
    {
        get => _materials;
        set => _materials = [.. value];
    }

    /// <summary>Compiles the shaders of all materials; does nothing in a headless program.</summary>
    public void WarmUp()
    {
        if (RenderDevice is not { } device)
            return;

        foreach (var material in _materials)
        {
            if (material.Exists())
                device.WarmUp(material);
        }
    }
}
