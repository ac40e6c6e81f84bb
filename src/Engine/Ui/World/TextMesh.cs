using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Writes text that stands in the world like any other thing.</summary>
public sealed partial class TextMesh : Renderer
{
    [Field] private string _text = "";
    [Field] private float _fontSize = 1;
    [Field] private Color _color = Color.White;
    [Field] private LayoutAlignment _alignment = LayoutAlignment.MiddleCenter;
    [Field] private TextLook? _look;

    private readonly TextLayout _layout = new();
    private readonly QuadMesh _quads = new();
    private readonly Mesh _mesh = new();
    private int _atlasGeneration;

    public TextMesh() => Shadows = ShadowCasting.Off;

    public string Text
    {
        get => _text;
        set => Set(ref _text, value);
    }

    /// <summary>The height of the letters in the object's own space.</summary>
    public float FontSize
    {
        get => _fontSize;
        set => Set(ref _fontSize, value);
    }

    public Color Color
    {
        get => _color;
        set => Set(ref _color, value);
    }

    /// <summary>The point of the text that stands where the object does.</summary>
    public LayoutAlignment Alignment
    {
        get => _alignment;
        set => Set(ref _alignment, value);
    }

    /// <summary>Outline, shadow and gradient; none for plain letters.</summary>
    public TextLook? Look
    {
        get => _look.Exists() ? _look : null;
        set => Set(ref _look, value);
    }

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

        // The atlas forgot the letters since the quads were made.
        if (_atlasGeneration != Glyphs.AtlasGeneration)
            Build();

        var material = SharedMaterial.Exists() ? SharedMaterial : Runtime.Current.Get<WorldMaterials>().Letters;
        list.Add(this, _mesh, 0, material, Transform.LocalToWorld, PropertyBlock);
    }

    private static IGlyphs Glyphs => Runtime.Current.Find<IGlyphs>() ?? Runtime.Current.Get<FixedGlyphs>();

    /// <summary>Builds at once, not when it is drawn: letters that are new have to reach the atlas before.</summary>
    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        if (IsActiveAndEnabled)
            Build();
    }

    private void Build()
    {
        var font = Glyphs;
        _atlasGeneration = font.AtlasGeneration;
        _layout.SetText(_text, new TextSettings(_fontSize, _alignment, Wraps: false), font);
        _layout.Arrange(new Vector2(float.MaxValue));
        var size = _layout.Size;
        _layout.Arrange(size);
        var upperLeft = new Vector2(-size.X * ((int)_alignment % 3), size.Y * ((int)_alignment / 3)) / 2;
        _quads.Clear();
        new TextQuads(_quads, font, Look.Exists() ? Look : Runtime.Current.Get<WorldMaterials>().PlainLook, _color, upperLeft).Add(_layout.Glyphs);
        _quads.CopyTo(_mesh);
        RefreshBounds();
    }
}
