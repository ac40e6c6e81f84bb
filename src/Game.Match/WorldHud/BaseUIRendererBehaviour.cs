using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Ui;

namespace Game.Match.WorldHud;

/// <summary>A small display that follows a place of the match over the screen.</summary>
public abstract partial class BaseUIRendererBehaviour : Behaviour
{
    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial PictureCover Cover { get; }

    /// <summary>Far outside of every view.</summary>
    private static readonly Vector3 Parked = new(100_000);

    /// <summary>What is read of a display, around the place that it follows, in design units.</summary>
    private static readonly Rect Legible = new(-70, -50, 140, 80);

    /// <summary>From above an animal's head to under its feet.</summary>
    private static readonly Vector2 Down = new(0, -130);

    private const float SecondsToFade = 0.15f;

    private float _opacity = 1;
    private float _clearness = 1;

    protected GameplayWorldHUD _gameplayHud = null!;
    protected RectTransform _rectTransform = null!;
    protected Camera? _mainCamera;
    protected CanvasGroup _canvasGroup = null!;
    protected Canvas _canvas = null!;

    /// <summary>It stands under an animal's feet, because something covers what is above the head.</summary>
    protected bool IsBelow { get; private set; }

    /// <summary>What is to be read above the usual lines, in design units.</summary>
    protected virtual float Crown => 0;

    /// <summary>How far above its place the display stands, to make room for others.</summary>
    protected float Lift
    {
        get;
        set
        {
            Transform.LocalPosition += new Vector3(0, value - field, 0);
            field = value;
        }
    }

    /// <summary>Draws the display above the others, or below them.</summary>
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
        place.Y += IsBelow ? Down.Y : 0;
        var root = _gameplayHud.RootTransformRect;
        var exceededWidth = ScreenSettings.GetExceededWidth() * 0.5f;
        Transform.LocalPosition = new Vector3(place.X - exceededWidth - root.Width * 0.5f, place.Y - root.Height * 0.5f + Lift, place.Z);
    }

    public void SetScale(float scale) => Transform.LocalScale = new Vector3(scale);

    public void SetOpacity(float opacity)
    {
        _opacity = opacity;
        _canvasGroup.Alpha = opacity * _clearness;
    }

    public void SetVisible(bool visible) => _canvas.Enabled = visible;

    /// <summary>Puts the display out of sight.</summary>
    public void Reset() => Transform.Position = Parked;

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

    /// <summary>Fades where something covers the display, and shows it below if there is room only there.</summary>
    private void KeepLegible(Vector2 above)
    {
        var belongsBelow = IsCovered(above) && !IsCovered(above + Down);
        var isHidden = belongsBelow != IsBelow || IsCovered(IsBelow ? above + Down : above);
        var step = Runtime.Current.Time.Delta / SecondsToFade;
        _clearness = Math.Clamp(_clearness + (isHidden ? -step : step), 0, 1);
        _canvasGroup.Alpha = _opacity * _clearness;
        if (_clearness == 0)
            IsBelow = belongsBelow;
    }

    private bool IsCovered(Vector2 place)
    {
        var size = ScreenScale.SizeOf(Screen);
        return Cover.Hides(new Rect((place + Legible.Min) / size, (Legible.Size + new Vector2(0, Crown)) / size));
    }
}
