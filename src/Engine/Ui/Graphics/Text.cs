using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws text in its rectangle, with outline, shadow and a gradient.</summary>
[Widget(Value = "text")]
public sealed partial class Text : Graphic, ILayoutElement
{
    [Dependency] private partial CanvasSystem Canvases { get; }
    [Dependency] private partial ITextSource? TextSource { get; }

    /// <summary>The text, with its tags.</summary>
    [Field(Alias = "text")] public partial string Value { get; set; } = "";
    [Field] public partial float FontSize { get; set; } = 40;
    [Field] public partial FontStyle FontStyle { get; set; }
    [Field] public partial LayoutAlignment Alignment { get; set; } = LayoutAlignment.MiddleCenter;

    /// <summary>Whether the visible outlines of the letters are aligned, without the space that the font adds around them.</summary>
    [Field] public partial bool AlignsOutlines { get; set; }

    /// <summary>Whether lines break at the edge of the rectangle.</summary>
    [Field] public partial bool Wraps { get; set; } = true;
    [Field] public partial TextOverflow Overflow { get; set; }
    [Field] public partial float LineSpacing { get; set; } = 1;

    /// <summary>Additional space between letters, as a share of the font size.</summary>
    [Field] public partial float LetterSpacing { get; set; }

    /// <summary>Whether tags format the text; otherwise they are displayed as written.</summary>
    [Field] public partial bool IsRich { get; set; } = true;

    /// <summary>Whether the characters run from right to left, in the order given and without reordering.</summary>
    [Field] public partial bool IsRightToLeft { get; set; }

    /// <summary>
    /// Whether the largest fitting size from <see cref="MinSize"/> to <see cref="MaxSize"/> is used; in the elements of a list, the largest
    /// that fits in all of them.
    /// </summary>
    [Field] public partial bool BestFit { get; set; }
    [Field] public partial float MinSize { get; set; } = 10;
    [Field] public partial float MaxSize { get; set; } = 60;

    /// <summary>Outline, shadow and gradient; null for plain letters.</summary>
    [Field] public partial TextLook? Look { get; set; }

    [Field] private string _key = "";
    private readonly TextLayout _layout = new();
    private TextKin? _kin;
    private float _ownSize;
    private ITextSource? _heard;
    private bool _isShaped;
    private int _atlasGeneration = -1;
    private LayoutSize _wantedWidth;
    private LayoutSize _wantedHeight;

    /// <summary>The key of a text in the player's language. The text replaces the value and changes with the language.</summary>
    public string Key
    {
        get => _key;
        set
        {
            _key = value;
            Translate();
        }
    }

    /// <summary>The arranged lines, updated if necessary.</summary>
    public TextLayout Layout
    {
        get
        {
            Arrange();
            return _layout;
        }
    }

    public float PreferredWidth => Measure(float.MaxValue).X;
    public float PreferredHeight => Measure(RectTransform.Size.X).Y;

    [Dependency] private partial IGlyphs Font { get; }

    /// <summary>Escapes text from players, so that it can be part of a text with tags and is displayed as written.</summary>
    public static string Escape(string text) => text.Replace("<", $"<{RichText.NoTag}", StringComparison.Ordinal);

    public void CalculateLayout(Axis axis)
    {
        if (axis == Axis.Horizontal)
            _wantedWidth = new LayoutSize(0, PreferredWidth, -1);
        else
            _wantedHeight = new LayoutSize(0, PreferredHeight, -1);
    }

    public LayoutSize GetLayoutSize(Axis axis) => axis == Axis.Horizontal ? _wantedWidth : _wantedHeight;

    /// <summary>The number of vertices at the end of the quads that belong to the letters' faces, and not to outline or shadow.</summary>
    public int FaceCorners { get; private set; }

    private protected override bool IsLayered => Look is { HasOutline: true };

    /// <summary>Whether the glyph atlas was emptied after the quads were created.</summary>
    private protected override bool IsMeshOutdated => _atlasGeneration != Font.AtlasGeneration;

    protected override void Build(QuadMesh mesh)
    {
        var font = Font;
        if (_atlasGeneration != font.AtlasGeneration)
            Refresh(font.AtlasGeneration);

        Arrange();
        var rect = RectTransform.Rect;
        var quads = new TextQuads(mesh, font, Look.Exists() ? Look : Canvases.PlainLook, Color, new Vector2(rect.X, rect.Max.Y), FontStyle);
        FaceCorners = IsLayered && (IsSheer || Color.A < 1) ? quads.AddSheer(_layout.Glyphs) : quads.Add(_layout.Glyphs);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Translate();
        _kin?.Add(this);
    }

    protected override void OnDisable()
    {
        Listen(null);
        _kin?.Remove(this);
        base.OnDisable();
    }

    public override void OnShapeChanged()
    {
        base.OnShapeChanged();
        ForgetSize();
    }

    /// <summary>Makes all copies of this text use the same font size.</summary>
    internal void ShareSize() => _kin ??= BestFit ? new TextKin() : null;

    /// <summary>The best size for this text alone.</summary>
    internal float FindBestSize()
    {
        if (_ownSize > 0)
            return _ownSize;

        Shape();
        return _ownSize = _layout.FindBestSize(RectTransform.Size, MinSize, MaxSize);
    }

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((Text)source, copy);
        _kin = ((Text)source)._kin;
    }

    private void ForgetSize()
    {
        _ownSize = 0;
        if (_kin != null && IsActiveAndEnabled)
            _kin.Mark();
    }

    private void Translate()
    {
        if (_key.Length == 0 || TextSource is not { } source)
            return;

        source.Show(_key, this);
        if (IsActiveAndEnabled)
            Listen(source);
    }

    /// <summary>Subscribes to changes of the language; only texts with a key need that.</summary>
    private void Listen(ITextSource? source)
    {
        if (_heard == source)
            return;

        _heard?.Changed -= Translate;
        _heard = source;
        _heard?.Changed += Translate;
    }

    protected override void OnFieldChanged()
    {
        base.OnFieldChanged();
        _isShaped = false;
        ForgetSize();
        LayoutSystem.Mark(RectTransform);
    }

    /// <summary>Shapes the text again if it lacked characters, for which a font may have been found.</summary>
    private void Refresh(int atlasGeneration)
    {
        _atlasGeneration = atlasGeneration;
        if (!_isShaped || !_layout.LacksLetters)
            return;

        _isShaped = false;
        ForgetSize();
        LayoutSystem.Mark(RectTransform);
    }

    private Vector2 Measure(float width)
    {
        Shape();
        _layout.Arrange(new Vector2(width, float.MaxValue), BestFit ? MaxSize : null);
        return _layout.Size;
    }

    private void Arrange()
    {
        _kin?.Update();
        Shape();
        _layout.Arrange(RectTransform.Size, !BestFit ? null : _kin != null && IsActiveAndEnabled ? _kin.Size : FindBestSize());
    }

    private void Shape()
    {
        if (_isShaped)
            return;

        _isShaped = true;
        var settings = new TextSettings(FontSize, Alignment, Wraps, Overflow, LineSpacing, LetterSpacing, IsRich, IsRightToLeft, AlignsOutlines);
        _layout.SetText(Value, settings, Font);
    }
}
