using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws text in its rectangle, with outline, shadow and a gradient.</summary>
[Widget(Value = "text")]
public sealed partial class Text : Graphic, ILayoutElement
{
    [Dependency] private partial CanvasSystem Canvases { get; }
    [Dependency] private partial ITextSource? TextSource { get; }

    /// <summary>What is written, with its tags.</summary>
    [Field(Alias = "text")] public partial string Value { get; set; } = "";
    [Field] public partial float FontSize { get; set; } = 40;
    [Field] public partial FontStyle FontStyle { get; set; }
    [Field] public partial LayoutAlignment Alignment { get; set; } = LayoutAlignment.MiddleCenter;

    /// <summary>The letters' outlines are aligned, without the room that the font leaves around them.</summary>
    [Field] public partial bool AlignsOutlines { get; set; }

    /// <summary>Lines end where the rectangle does.</summary>
    [Field] public partial bool Wraps { get; set; } = true;
    [Field] public partial TextOverflow Overflow { get; set; }
    [Field] public partial float LineSpacing { get; set; } = 1;

    /// <summary>Extra room between letters, as a fraction of their size.</summary>
    [Field] public partial float LetterSpacing { get; set; }

    /// <summary>Tags change the look of what they enclose; else they are shown as written.</summary>
    [Field] public partial bool IsRich { get; set; } = true;

    /// <summary>Characters run from right to left in the order given; nothing is ever reordered.</summary>
    [Field] public partial bool IsRightToLeft { get; set; }

    /// <summary>The largest size from <see cref="MinSize"/> to <see cref="MaxSize"/> that fits is used; in the elements of a row, the one that fits all of them.</summary>
    [Field] public partial bool BestFit { get; set; }
    [Field] public partial float MinSize { get; set; } = 10;
    [Field] public partial float MaxSize { get; set; } = 60;

    /// <summary>Outline, shadow and gradient; none for plain letters.</summary>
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

    [Dependency] private partial IGlyphs Font { get; }

    /// <summary>What somebody else has written, as a part of a text with tags: it is shown as it stands.</summary>
    public static string Escape(string text) => text.Replace("<", $"<{RichText.NoTag}", StringComparison.Ordinal);

    public void CalculateLayout(Axis axis)
    {
        if (axis == Axis.Horizontal)
            _wantedWidth = new LayoutSize(0, PreferredWidth, -1);
        else
            _wantedHeight = new LayoutSize(0, PreferredHeight, -1);
    }

    public LayoutSize GetLayoutSize(Axis axis) => axis == Axis.Horizontal ? _wantedWidth : _wantedHeight;

    /// <summary>How many corners at the end of the quads show the letters themselves, and not what lies beneath them.</summary>
    public int FaceCorners { get; private set; }

    private protected override bool IsLayered => Look is { HasOutline: true };

    /// <summary>The atlas forgot the letters since the quads were made.</summary>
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

    /// <summary>Lets all copies of this text have the same size.</summary>
    internal void ShareSize() => _kin ??= BestFit ? new TextKin() : null;

    /// <summary>The size at which this text alone would be shown.</summary>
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

    /// <summary>Follows the source's changes; few texts have a key, and only they do.</summary>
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

    /// <summary>Letters for which there was no font may have one by now, and need their room.</summary>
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
