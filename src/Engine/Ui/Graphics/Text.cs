using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws text in its rectangle, with outline, shadow and a gradient.</summary>
[Widget(Value = "text")]
public sealed partial class Text : Graphic, ILayoutElement
{
    [Field(Alias = "text")] private string _value = "";
    [Field] private float _fontSize = 40;
    [Field] private FontStyle _fontStyle;
    [Field] private LayoutAlignment _alignment = LayoutAlignment.MiddleCenter;
    [Field] private bool _wraps = true;
    [Field] private TextOverflow _overflow;
    [Field] private float _lineSpacing = 1;
    [Field] private float _letterSpacing;
    [Field] private bool _isRich = true;
    [Field] private bool _isRightToLeft;
    [Field] private bool _bestFit;
    [Field] private float _minSize = 10;
    [Field] private float _maxSize = 60;
    [Field] private TextLook? _look;
    [Field] private string _key = "";

    private readonly TextLayout _layout = new();
    private ITextSource? _heard;
    private bool _isShaped;
    private int _atlasGeneration = -1;
    private LayoutSize _wantedWidth;
    private LayoutSize _wantedHeight;

    /// <summary>What is written, with its tags.</summary>
    public string Value
    {
        get => _value;
        set => Set(ref _value, value);
    }

    public float FontSize
    {
        get => _fontSize;
        set => Set(ref _fontSize, value);
    }

    public FontStyle FontStyle
    {
        get => _fontStyle;
        set => Set(ref _fontStyle, value);
    }

    public LayoutAlignment Alignment
    {
        get => _alignment;
        set => Set(ref _alignment, value);
    }

    /// <summary>Lines end where the rectangle does.</summary>
    public bool Wraps
    {
        get => _wraps;
        set => Set(ref _wraps, value);
    }

    public TextOverflow Overflow
    {
        get => _overflow;
        set => Set(ref _overflow, value);
    }

    public float LineSpacing
    {
        get => _lineSpacing;
        set => Set(ref _lineSpacing, value);
    }

    /// <summary>Extra room between letters, as a fraction of their size.</summary>
    public float LetterSpacing
    {
        get => _letterSpacing;
        set => Set(ref _letterSpacing, value);
    }

    /// <summary>Tags change the look of what they enclose; else they are shown as written.</summary>
    public bool IsRich
    {
        get => _isRich;
        set => Set(ref _isRich, value);
    }

    /// <summary>Characters run from right to left in the order given; nothing is ever reordered.</summary>
    public bool IsRightToLeft
    {
        get => _isRightToLeft;
        set => Set(ref _isRightToLeft, value);
    }

    /// <summary>The largest size from <see cref="MinSize"/> to <see cref="MaxSize"/> that fits is used.</summary>
    public bool BestFit
    {
        get => _bestFit;
        set => Set(ref _bestFit, value);
    }

    public float MinSize
    {
        get => _minSize;
        set => Set(ref _minSize, value);
    }

    public float MaxSize
    {
        get => _maxSize;
        set => Set(ref _maxSize, value);
    }

    /// <summary>The name of a text in the player's language; it replaces the value, and changes with the language.</summary>
    public string Key
    {
        get => _key;
        set
        {
            _key = value;
            Translate();
        }
    }

    /// <summary>Outline, shadow and gradient; none for plain letters.</summary>
    public TextLook? Look
    {
        get => _look.Exists() ? _look : null;
        set
        {
            _look = value;
            SetMeshDirty();
        }
    }

    /// <summary>The arranged lines, brought up to date first.</summary>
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

    private IGlyphs Font => Runtime.Current.Find<IGlyphs>() ?? Runtime.Current.Get<FixedGlyphs>();

    public void CalculateLayout(Axis axis)
    {
        if (axis == Axis.Horizontal)
            _wantedWidth = new LayoutSize(0, PreferredWidth, -1);
        else
            _wantedHeight = new LayoutSize(0, PreferredHeight, -1);
    }

    public LayoutSize GetLayoutSize(Axis axis) => axis == Axis.Horizontal ? _wantedWidth : _wantedHeight;

    /// <summary>The atlas forgot the letters since the quads were made.</summary>
    private protected override bool IsMeshOutdated => _atlasGeneration != Font.AtlasGeneration;

    protected override void Build(QuadMesh mesh)
    {
        var font = Font;
        _atlasGeneration = font.AtlasGeneration;
        Arrange();
        var rect = RectTransform.Rect;
        new TextQuads(mesh, font, Look.Exists() ? Look : Runtime.Current.Get<CanvasSystem>().PlainLook, Color, new Vector2(rect.X, rect.Max.Y), _fontStyle).Add(_layout.Glyphs);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Translate();
    }

    protected override void OnDisable()
    {
        Listen(null);
        base.OnDisable();
    }

    private void Translate()
    {
        if (_key.Length == 0 || Runtime.Current.Find<ITextSource>() is not { } source)
            return;

        source.Show(_key, this);
        if (IsActiveAndEnabled)
            Listen(source);
    }

    /// <summary>Follows the source's changes; few texts have a key, and only they do.</summary>
    private void Listen(ITextSource? source)
    {
        if (_heard == source)
            return;

        _heard?.Changed -= Translate;
        _heard = source;
        _heard?.Changed += Translate;
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        _isShaped = false;
        SetMeshDirty();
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
        Shape();
        var room = RectTransform.Size;
        _layout.Arrange(room, BestFit ? _layout.FindBestSize(room, MinSize, MaxSize) : null);
    }

    private void Shape()
    {
        if (_isShaped)
            return;

        _isShaped = true;
        var settings = new TextSettings(FontSize, Alignment, Wraps, Overflow, LineSpacing, LetterSpacing, IsRich, IsRightToLeft);
        _layout.SetText(_value, settings, Font);
    }
}
