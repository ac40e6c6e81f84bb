using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Darkens the screen beneath, and draws highlighted elements of it above the darkness.</summary>
public sealed partial class OverlayerView : CanvasView, IPointerClickHandler
{
    private const float Darkness = 0.3f;
    private const float SecondsToDarken = 0.2f;

    /// <summary>Seconds after the darkness appears in which taps are ignored: they were meant for the screen before.</summary>
    private const float SecondsToNotice = 0.7f;

    /// <summary>Share of the remaining way that the hand moves in a sixtieth of a second.</summary>
    private const float SignSpeed = 0.05f;

    /// <summary>Share of the way from the middle of the screen on which the hand is visible as it appears.</summary>
    private const float ShownWay = 0.2f;

    private const float KnocksPerSecond = 1.2f;
    private const float CloseDistance = 0.2f;
    private const float SecondsToShine = 5;
    private const float SecondsToPointBesideShine = 10;

    /// <summary>The size of the glow, relative to its element.</summary>
    private const float ShineSize = 1.05f;

    /// <summary>The distance by which the hand draws back before each knock, in design units.</summary>
    private static readonly Vector2 Swing = new(26, -34);

    [Dependency] private static partial EventSystem Events { get; }

    private readonly List<(GuidePlace Place, Likeness Shown)> _lifted = [];

    [Part] private Image _shade = null!;
    [Part] private RectTransform _holder = null!;
    [Part] private RectTransform _shine = null!;
    [Part] private RectTransform _sign = null!;
    [Part] private RectTransform _hand = null!;

    private readonly List<RectTransform> _seen = [];
    private GuidePlace? _pointed;
    private Vector2 _offset;
    private bool _isComing;
    private double _secondsShown;
    private double _secondsThere;
    private bool _isDark;
    private float _darkness;

    /// <summary>Whether the player has to touch a highlighted element before anything else works.</summary>
    public bool IsBlocking => _shade.RaycastTarget;

    /// <summary>Raised in each frame with the visible highlighted elements, that to touch first.</summary>
    public event Action<IReadOnlyList<RectTransform>>? Showing;

    /// <summary>Raised when the player taps outside of the highlighted elements.</summary>
    public event Action<PointerEvent>? Missed;

    /// <summary>Camera depth above everything that belongs to the screen, and beneath screens that open on it.</summary>
    protected override float StepAboveParent => 0.75f;

    /// <summary>Whether the player sees a glow first, and the hand only later. An A/B test decides this.</summary>
    private static bool Shines => PlayerPreferences.GetABTestGroup("TutorialHighlight") == "TutorialShine";

    public void OnPointerClick(PointerEvent pointer)
    {
        if (_secondsShown > SecondsToNotice)
            Missed?.Invoke(pointer);
    }

    public void Lift(ReadOnlySpan<GuidePlace> places)
    {
        Clear();
        (_isDark, _secondsShown) = (true, 0);
        Add(places);
    }

    public void Clear()
    {
        // Otherwise the keyboard could still press the element after another screen covers it.
        if (!Events.IsTyping && Events.Selected.Exists() && IsLifted(Events.Selected))
            Events.Select(null);

        foreach (var (_, shown) in _lifted)
            shown.SceneObject.Destroy();

        _lifted.Clear();
        (_isDark, _shade.RaycastTarget, _pointed) = (false, false, null);
    }

    public void Add(ReadOnlySpan<GuidePlace> places)
    {
        foreach (var place in places)
            _lifted.Add((place, RectTransform.Create("lifted", _holder).AddComponent<Likeness>()));
    }

    public void Point(GuidePlace? place, Vector2 offset, bool isLeftHand)
    {
        _isComing |= _pointed == null;

        (_pointed, _offset) = (place, offset);
        _hand.LocalScale = new Vector3(isLeftHand ? -1 : 1, 1, 1);
    }

    /// <summary>Whether the tapped object belongs to a highlighted element.</summary>
    public bool IsLifted(SceneObject tapped) => _lifted.Exists(lifted => lifted.Shown.Source is var source && source.Exists() && (tapped.Transform.IsChildOf(source) || source.IsChildOf(tapped.Transform)));

    protected override void LateUpdate()
    {
        var time = Runtime.Current.Time;
        _secondsShown += time.Delta;
        var finds = _lifted.Count == 0;
        foreach (var (place, shown) in _lifted)
        {
            if (!CanBeTouched(shown.Source))
                shown.Source = place.Find(GetDepth()) is var found && CanBeTouched(found) ? found : null;

            finds |= shown.Source.Exists();
        }

        var pointed = FindPointed();
        if (_lifted.Count > 0 ? _lifted[0].Shown.Source.Exists() : pointed.Exists())
        {
            _seen.Clear();
            if (_lifted.Count == 0)
                _seen.Add(pointed!);

            foreach (var (_, shown) in _lifted)
            {
                if (shown.Source is var source && source.Exists())
                    _seen.Add(source);
            }

            Showing?.Invoke(_seen);
        }

        // If no highlighted element can be touched now, the darkness lifts so that the player is not stuck.
        _shade.RaycastTarget = _isDark && finds;
        _darkness = Math.Clamp(_darkness + (_shade.RaycastTarget ? time.Delta : -time.Delta) / SecondsToDarken, 0, 1);
        _shade.Color = _shade.Color with { A = Darkness * _darkness };
        if (IsBlocking)
            MoveKeyboard();

        PlaceSign(time, pointed);
        PlaceShine();
    }

    /// <summary>Whether the player can touch an element. One whose controls are all disabled does not count, since the player would be stuck.</summary>
    internal static bool CanBeTouched([NotNullWhen(true)] RectTransform? element)
    {
        if (!element.Exists() || !element.SceneObject.ActiveInHierarchy)
            return false;

        var controls = element.GetComponentsInChildren<Selectable>();
        return controls.Length == 0 || Array.Exists(controls, static control => control.IsInteractable);
    }

    /// <summary>Moves the keyboard's focus to the highlighted element, so that it cannot reach others under the darkness.</summary>
    private void MoveKeyboard()
    {
        if (Events.Selected.Exists() && (IsLifted(Events.Selected) || (Events.IsTyping && Events.IsInReach(Events.Selected))))
            return;

        var source = _lifted.Count > 0 ? _lifted[0].Shown.Source : null;
        var control = source.Exists() ? source.GetComponentInChildren<Selectable>() : null;
        Events.Select(control.Exists() ? control.SceneObject : null);
    }

    private void PlaceSign(Time time, RectTransform? target)
    {
        var isShown = target.Exists() && (!Shines || _secondsShown > SecondsToPointBesideShine);
        _sign.SceneObject.SetActive(isShown);
        if (!isShown)
            return;

        if (_isComing)
        {
            _isComing = false;
            _sign.AnchoredPosition = Vector2.Zero;
            _sign.Position = Vector3.Lerp(CenterOf(target!), _sign.Position, ShownWay);
        }

        var way = CenterOf(target!) - _sign.Position;
        _sign.Position += way * (1 - MathF.Pow(1 - SignSpeed, time.Delta * 60));
        _secondsThere = way.Length() < CloseDistance ? _secondsThere + time.Delta : 0;
        var swing = (1 - (float)Math.Cos(_secondsThere * KnocksPerSecond * Math.Tau)) / 2;
        _hand.AnchoredPosition = _offset + Swing * new Vector2(_hand.LocalScale.X, 1) * swing;
    }

    /// <summary>Returns the element to point at. A highlighted one is known already, which saves a search through all screens.</summary>
    private RectTransform? FindPointed()
    {
        foreach (var (place, shown) in _lifted)
        {
            if (place == _pointed)
                return shown.Source;
        }

        return _pointed?.Find(GetDepth());
    }

    private void PlaceShine()
    {
        var element = _lifted.Count > 0 ? _lifted[0].Shown.Source : null;
        var isShown = element.Exists() && Shines && _secondsShown > SecondsToShine;
        _shine.SceneObject.SetActive(isShown);
        if (!isShown)
            return;

        _shine.Position = CenterOf(element!);
        _shine.SizeDelta = element!.Size * ShineSize;
        _shine.LocalScale = new Vector3(1 + 0.03f * (float)Math.Sin(_secondsShown * Math.Tau));
    }

    private static Vector3 CenterOf(RectTransform element) => element.TransformPoint(new Vector3(element.Rect.Center, 0));
}
