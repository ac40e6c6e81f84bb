namespace Engine.Rendering;

/// <summary>Materials whose shader variants are compiled together, so that nothing stalls when they first appear.</summary>
public sealed partial class ShaderVariants : DataAsset
{
    [Dependency] private partial IRenderDevice? RenderDevice { get; }

    [Field] private Material[] _materials = [];

    public IReadOnlyList<Material> Materials
    {
        get => _materials;
        set => _materials = [.. value];
    }

    /// <summary>Prepares all of them; does nothing where nothing is drawn.</summary>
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
