using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Ui;

namespace Game.Match.WorldHud;

/// <summary>A small display that follows a position in the match over the screen.</summary>
public abstract partial class BaseUIRendererBehaviour : Behaviour
{
    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial PictureCover Cover { get; }

    /// <summary>A position outside of every view, for unused displays.</summary>
    private static readonly Vector3 UnusedPosition = new(100_000);

    /// <summary>The area of a display that must stay legible, relative to its position, in design units.</summary>
    private static readonly Rect LegibleArea = new(-70, -50, 140, 80);

    /// <summary>The offset from above an animal's head to below its feet, in design units.</summary>
    private static readonly Vector2 OffsetBelow = new(0, -130);

    /// <summary>
    /// Additional free space that a display below the animal needs to return above it, in design units. Prevents flicker at the edge.
    /// </summary>
    private const float RoomToReturn = 40;

    private const float SecondsToFade = 0.15f;

    private float _opacity = 1;
    private float _clearness = 1;

    /// <summary>Whether the display stands below the animal, because something covers the place above its head.</summary>
    private bool _isBelow;

    protected GameplayWorldHUD _gameplayHud = null!;
    protected RectTransform _rectTransform = null!;
    protected Camera? _mainCamera;
    protected CanvasGroup _canvasGroup = null!;
    protected Canvas _canvas = null!;

    /// <summary>Whether the display is visible: neither hidden by its owner nor covered.</summary>
    protected bool IsSeen => _canvas.Enabled && _opacity * _clearness > 0;

    /// <summary>The height by which the display is raised to make room for others.</summary>
    protected float Lift
    {
        get;
        set
        {
            if (value == field)
                return;

            Transform.LocalPosition += new Vector3(0, value - field, 0);
            field = value;
        }
    }

    /// <summary>Draws the display in front of the others, or behind them.</summary>
    public void SetLocalPlayer(bool status)
    {
        _canvas.SortingOrder = status ? 1 : 0;
        if (status)
            Transform.SetAsLastSibling();
        else
            Transform.SetAsFirstSibling();
    }

    public void SetWorldToScreenPosition(Vector3 position)
    {
        if (!_mainCamera.Exists())
            return;

        var place = _mainCamera.WorldToScreenPoint(position) / ScreenScale.Of(Screen);
        KeepLegible(place.AsVector2());
        place.Y += _isBelow ? OffsetBelow.Y : 0;
        Transform.LocalPosition = new Vector3(ToParent(place.AsVector2()) + new Vector2(0, Lift), place.Z);
    }

    /// <summary>Converts a part of the picture to the coordinates of the displays' parent.</summary>
    /// <param name="shares">The part, in shares of the picture's width and height.</param>
    public Rect FromPicture(Rect shares)
    {
        var size = ScreenScale.SizeOf(Screen);
        return new Rect(ToParent(shares.Min * size), shares.Size * size);
    }

    public void SetScale(float scale) => Transform.LocalScale = new Vector3(scale);

    public virtual void SetOpacity(float opacity)
    {
        _opacity = opacity;
        _canvasGroup.Alpha = opacity * _clearness;
    }

    public void SetVisible(bool visible) => _canvas.Enabled = visible;

    /// <summary>Moves the display out of sight.</summary>
    public void Reset() => Transform.Position = UnusedPosition;

    protected override void Awake()
    {
        _canvas = GetComponent<Canvas>()!;
        _canvasGroup = GetComponent<CanvasGroup>()!;
        _rectTransform = (RectTransform)Transform;
        _mainCamera = Camera.Main;
        _gameplayHud = Runtime.Current.Scenes.FindTagged(GameplayWorldHUD.ObjectTag)!.GetComponent<GameplayWorldHUD>()!;
        _gameplayHud.AddUIRenderer(this);
        Reset();
    }

    /// <summary>Fades the display out where something covers it, and moves it below the animal if only there is room.</summary>
    private void KeepLegible(Vector2 above)
    {
        var belongsBelow = IsCovered(above, _isBelow ? RoomToReturn : 0) && !IsCovered(above + OffsetBelow);
        var isHidden = belongsBelow != _isBelow || IsCovered(_isBelow ? above + OffsetBelow : above);
        var step = Runtime.Current.Time.Delta / SecondsToFade;
        _clearness = Math.Clamp(_clearness + (isHidden ? -step : step), 0, 1);
        _canvasGroup.Alpha = _opacity * _clearness;
        if (_clearness == 0)
            _isBelow = belongsBelow;
    }

    private Vector2 ToParent(Vector2 place) =>
        place - _gameplayHud.RootTransformRect.Size / 2 - new Vector2(ScreenSettings.GetExceededWidth() / 2, 0);

    private bool IsCovered(Vector2 place, float margin = 0)
    {
        var size = ScreenScale.SizeOf(Screen);
        return Cover.Hides(new Rect((place + LegibleArea.Min - new Vector2(margin)) / size, (LegibleArea.Size + new Vector2(2 * margin)) / size));
    }
}
