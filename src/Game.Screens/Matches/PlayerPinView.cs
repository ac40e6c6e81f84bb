using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Matches;

/// <summary>The kind of character that a pin on the landing map represents.</summary>
public enum PinKind
{
    Opponent,
    Own,
    Team,
    Guard,
    LegendaryGuard,
}

/// <summary>An animal on the landing map.</summary>
public sealed partial class PlayerPinView : UiBehaviour
{
    private const float SecondsToAppear = 0.3f;

    /// <summary>The share of the remaining distance that a pin moves per second.</summary>
    private const float GlideSharePerSecond = 0.8f;

    /// <summary>The look of each kind of pin.</summary>
    [Field] private Dictionary<PinKind, PanelLook> _looks = [];

    [Field] private Dictionary<PinKind, float> _sizes = [];

    /// <summary>
    /// Size of the frame for a prestige title, which surrounds the face, and the distance by which it hangs down. Both as factors of the pin's size.
    /// </summary>
    private const float TitleSize = 1.85f, TitleDrop = 0.19f;

    /// <summary>Highlights the player's own pin.</summary>
    [Part] private Panel _ring = null!;

    [Part] private Image _title = null!;
    [Part] private Panel _frame = null!;
    [Part] private Image _face = null!;

    /// <summary>The shown position, on the ground.</summary>
    public Vector2 Place { get; private set; }

    /// <summary>The latest position from the server.</summary>
    public Vector2 Target { get; set; }

    /// <summary>Shows the pin after a delay, in seconds.</summary>
    /// <param name="title">The frame for a prestige title; none without a title.</param>
    public void Setup(PinKind kind, Vector2 place, Sprite? title, float delay)
    {
        (Place, Target) = (place, place);
        _frame.Look = _looks[kind];
        _ring.SceneObject.SetActive(kind == PinKind.Own);
        RectTransform.SizeDelta = new Vector2(_sizes[kind]);
        _title.SceneObject.SetActive(title.Exists());
        _title.Sprite = title;
        (_title.RectTransform.SizeDelta, _title.RectTransform.AnchoredPosition) = (new Vector2(_sizes[kind] * TitleSize), new Vector2(0, -_sizes[kind] * TitleDrop));
        RectTransform.LocalScale = Vector3.Zero;
        RectTransform.TweenScale(1, SecondsToAppear).Delay(delay).Ease(Ease.OutBack).For(this);
    }

    public void SetImage(Sprite? face) => _face.Sprite = face;

    protected override void Update() => Place = Vector2.Lerp(Place, Target, Math.Clamp(Runtime.Current.Time.Delta * GlideSharePerSecond, 0, 1));
}
