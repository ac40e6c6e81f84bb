using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Draws a sprite, or a plain shape without one, in its rectangle.</summary>
[Widget(Value = "sprite")]
public partial class Image : Graphic, ILayoutElement
{
    [Field] private Sprite? _sprite;
    [Field] private ImageKind _kind;
    [Field] private bool _preserveAspect;
    [Field] private float _pixelsPerUnitMultiplier = 1;
    [Field] private float _radius;
    [Field] private FillMethod _fillMethod;
    [Field] private float _fillAmount = 1;
    [Field] private bool _fillsBackwards;

    public Sprite? Sprite
    {
        get => _sprite.Exists() ? _sprite : null;
        set => Set(ref _sprite, value);
    }

    public ImageKind Kind
    {
        get => _kind;
        set => Set(ref _kind, value);
    }

    /// <summary>The picture keeps its proportions inside the rectangle.</summary>
    public bool PreserveAspect
    {
        get => _preserveAspect;
        set => Set(ref _preserveAspect, value);
    }

    /// <summary>Above one, borders and tiles become smaller.</summary>
    public float PixelsPerUnitMultiplier
    {
        get => _pixelsPerUnitMultiplier;
        set => Set(ref _pixelsPerUnitMultiplier, MathF.Max(0.01f, value));
    }

    /// <summary>Rounds the corners of the picture or of the plain shape.</summary>
    public float Radius
    {
        get => _radius;
        set => Set(ref _radius, value);
    }

    public FillMethod FillMethod
    {
        get => _fillMethod;
        set => Set(ref _fillMethod, value);
    }

    /// <summary>The visible part of a filled image, from 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => Set(ref _fillAmount, Math.Clamp(value, 0, 1));
    }

    /// <summary>Grows from the right, from the top, or against the clock.</summary>
    public bool FillsBackwards
    {
        get => _fillsBackwards;
        set => Set(ref _fillsBackwards, value);
    }

    public override Texture? MainTexture => Sprite.Exists() ? Sprite.Texture : null;

    public virtual LayoutSize GetLayoutSize(Axis axis) =>
        Sprite.Exists() ? new LayoutSize(0, Sprite.Size[(int)axis] / PixelsPerUnitMultiplier, -1) : LayoutSize.None;

    /// <summary>Where the sprite stands in the element's own space.</summary>
    internal Rect PictureRect =>
        PreserveAspect && Sprite.Exists() ? Fit(RectTransform.Rect, Sprite.Size) : RectTransform.Rect;

    /// <summary>How round the corners of the plain shape are.</summary>
    internal virtual float CornerRadius => Radius;

    /// <summary>Gives the element the sprite's own size.</summary>
    public void SetNativeSize()
    {
        if (Sprite.Exists())
            RectTransform.SizeDelta = Sprite.Size;
    }

    protected sealed override void Build(QuadMesh mesh)
    {
        BuildWhole(mesh);
        if (Kind == ImageKind.Filled && FillAmount < 1)
            FillCut.Apply(mesh, RectTransform.Rect, FillMethod, FillAmount, FillsBackwards);
    }

    /// <summary>Adds everything that a full image shows.</summary>
    protected virtual void BuildWhole(QuadMesh mesh)
    {
        var rect = PictureRect;
        var sprite = Sprite;
        if (!sprite.Exists())
        {
            BoxQuads.Add(mesh, rect, Radius, Color, Color);
            return;
        }

        switch (Kind)
        {
            case ImageKind.Sliced when sprite.Border != default:
                SpriteQuads.AddSliced(mesh, rect, sprite, PixelsPerUnitMultiplier, Color);
                break;
            case ImageKind.Tiled:
                SpriteQuads.AddTiled(mesh, rect, sprite, PixelsPerUnitMultiplier, Color);
                break;
            default:
                SpriteQuads.AddWhole(mesh, rect, sprite.Uv, Radius, Color);
                break;
        }
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        SetMeshDirty();
    }

    private static Rect Fit(Rect rect, Vector2 picture)
    {
        if (picture.X <= 0 || picture.Y <= 0)
            return rect;

        var size = picture * MathF.Min(rect.Width / picture.X, rect.Height / picture.Y);
        return new Rect(rect.Center - size / 2, size);
    }
}
