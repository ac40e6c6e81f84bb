using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws text in the world instead of on a canvas.</summary>
public sealed partial class TextMesh : Renderer
{
    [Dependency] private partial WorldMaterials CommonMaterials { get; }

    [Field] public partial string Text { get; set; } = "";

    /// <summary>The font size in the object's local space.</summary>
    [Field] public partial float FontSize { get; set; } = 1;
    [Field] public partial Color Color { get; set; } = Color.White;

    /// <summary>The point of the text that lies at the object's position.</summary>
    [Field] public partial LayoutAlignment Alignment { get; set; } = LayoutAlignment.MiddleCenter;

    /// <summary>Outline, shadow and gradient; null for plain letters.</summary>
    [Field] public partial TextLook? Look { get; set; }

    private readonly TextLayout _layout = new();
    private readonly QuadMesh _quads = new();
    private readonly Mesh _mesh = new();
    private int _atlasGeneration;

    public TextMesh() => Shadows = ShadowCasting.Off;

    public override Bounds LocalBounds => _mesh.Bounds;

    protected override void OnEnable() => Build();

    protected override void OnDestroy()
    {
        _mesh.DestroyNow();
        base.OnDestroy();
    }

    protected internal override void Draw(DrawList list)
    {
        if (list.IsShadowMap)
            return;

        // The atlas was emptied after the quads were created.
        if (_atlasGeneration != Glyphs.AtlasGeneration)
            Build();

        var material = SharedMaterial.Exists() ? SharedMaterial : CommonMaterials.Letters;
        list.Add(this, _mesh, 0, material, Transform.LocalToWorld, PropertyBlock);
    }

    [Dependency] private static partial IGlyphs Glyphs { get; }

    /// <summary>Builds the quads at once instead of when they are drawn, because new letters must be in the atlas before drawing begins.</summary>
    private void OnFieldChanged()
    {
        if (IsActiveAndEnabled)
            Build();
    }

    private void Build()
    {
        var font = Glyphs;
        _atlasGeneration = font.AtlasGeneration;
        _layout.SetText(Text, new TextSettings(FontSize, Alignment, Wraps: false), font);
        _layout.Arrange(new Vector2(float.MaxValue));
        var size = _layout.Size;
        _layout.Arrange(size);
        var upperLeft = new Vector2(-size.X * ((int)Alignment % 3), size.Y * ((int)Alignment / 3)) / 2;
        _quads.Clear();
        new TextQuads(_quads, font, Look.Exists() ? Look : CommonMaterials.PlainLook, Color, upperLeft).Add(_layout.Glyphs);
        _quads.CopyTo(_mesh);
        RefreshBounds();
    }
}
