using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Matches;

/// <summary>Whom a pin on the landing map stands for.</summary>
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

    /// <summary>The share of the way that a pin glides in a second.</summary>
    private const float Glide = 0.8f;

    /// <summary>What each kind of pin looks like.</summary>
    [Field] private Dictionary<PinKind, PanelLook> _looks = [];

    [Field] private Dictionary<PinKind, float> _sizes = [];

    /// <summary>How much larger than a face the pin of a title is, whose head surrounds it, and how far its point reaches down.</summary>
    private const float TitleSize = 1.85f, TitleDrop = 0.19f;

    /// <summary>Lets the player find himself among all others.</summary>
    [Part] private Panel _ring = null!;

    [Part] private Image _title = null!;
    [Part] private Panel _frame = null!;
    [Part] private Image _face = null!;

    /// <summary>Where the animal is, on the ground.</summary>
    public Vector2 Place { get; private set; }

    /// <summary>Where it was when the server last told.</summary>
    public Vector2 Target { get; set; }

    /// <summary>Lets the pin pop up after a while.</summary>
    /// <param name="title">Around those who have earned one.</param>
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

    protected override void Update() => Place = Vector2.Lerp(Place, Target, Math.Clamp(Runtime.Current.Time.Delta * Glide, 0, 1));
}
