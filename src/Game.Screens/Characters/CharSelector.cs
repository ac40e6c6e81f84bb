using System.Diagnostics;
using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Match.Animals;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>
/// A ring of living animals that the player can spin:
/// <c>&lt;CharSelector land="@SelectionGlade" characters="{Characters}" onCharChange="LookAt"/&gt;</c>.
/// </summary>
/// <remarks>Lengths on the ring are in units of the ring; lengths on the screen are in design units.</remarks>
public sealed partial class CharSelector : LandView, IBeginDragHandler, IDragHandler, IEndDragHandler, IPointerDownHandler, IPointerClickHandler, IScrollHandler
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial AnimalLooks Looks { get; }
    [Dependency] private static partial InputState Input { get; }
    [Dependency] private static partial IGuidance? Guidance { get; }
    [Dependency] private static partial Engine.Rendering.Screen Screen { get; }

    /// <summary>The largest distance from the front at which animals are shown, counted in animals.</summary>
    private const float AnimalsInView = 4.2f;

    /// <summary>The distance from the front at which the next animal may follow, as a share of the distance between two animals.</summary>
    private const float NearFront = 0.1f;

    /// <summary>Time in each frame for creating missing animals.</summary>
    private const double LoadingSeconds = 0.005;

    /// <summary>The number of models that are created at the same time.</summary>
    private const int MaxModelsAtOnce = 6;

    /// <summary>Length of a unit of the ring, in metres.</summary>
    private const float MetresPerUnit = 0.005f;

    [Field] private SceneObject? _stand;
    [Field] private float _standHeight;
    [Field] private int _xDiff = 425;
    [Field] private int _minScale = 178;
    [Field] private int _maxScale = 258;

    /// <summary>Units of the ring for each design unit.</summary>
    [Field] private float _transformConstant = 1.2f;

    [Field] private float _inertiaDrag = 0.9f;
    [Part] private RectTransform _states = null!;

    private SelectableChar[] _chars = [];
    private RingMotion? _motion;
    private SceneObject? _ring;
    private int _front = -1;
    private int _passing;
    private bool _hasArrived;
    private bool _wasDragged;

    /// <summary>How far the wheel has turned towards the next animal. Trackpads report many small parts of a notch.</summary>
    private float _notches;

    /// <summary>Animals whose model or texts are still missing, the nearest to the front first.</summary>
    private readonly List<SelectableChar> _missing = [];

    /// <summary>The animal to begin with.</summary>
    private string _wanted = "";

    private RingSky? _sky;

    /// <summary>All animals of the game, in the order of the ring.</summary>
    [Bind] public partial IReadOnlyList<ShownCharacter> Characters { get; set; } = [];

    /// <summary>Raised with the animal that comes to rest in front.</summary>
    [Field] public ObjectEvent<ShownCharacter> OnCharChange { get; private set; } = new();

    /// <summary>Raised when the player taps the animal in front.</summary>
    [Field] public ObjectEvent OnSelectedCharClicked { get; private set; } = new();

    /// <summary>Whether all animals of the ring are created.</summary>
    public bool IsComplete => _missing.Count == 0;

    /// <summary>Whether all visible animals are created, and the texts about the animal in front are shown.</summary>
    public override bool HasArrived => IsWhole && _front >= 0 && !_missing.Exists(static one => one.IsSeen);

    protected override Vector3 Place => new(-3000, 0, 500);

    private float PixelsToRing => _transformConstant / ScreenScale.Of(Screen);

    /// <summary>Brings an animal to the front.</summary>
    public void SetSelectedChar(string id, bool isAnimated = false)
    {
        _wanted = id;
        if (Array.FindIndex(_chars, one => one.Character.Id == id) is >= 0 and var index)
            _motion!.GoTo(index, isAnimated);
    }

    public void Next() => Move(1);

    public void Previous() => Move(-1);

    public void OnBeginDrag(PointerEvent pointer)
    {
        _wasDragged = true;
        _motion?.Take();
    }

    public void OnDrag(PointerEvent pointer) => _motion?.Draw(pointer.Delta.X * PixelsToRing);

    public void OnEndDrag(PointerEvent pointer) => _motion?.Release();

    public void OnPointerDown(PointerEvent pointer) => _wasDragged = false;

    /// <summary>Brings the tapped animal to the front.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (_wasDragged || _chars.Length == 0)
            return;

        var tapped = FindNearest(pointer.Position.X / ScreenScale.Of(Screen));
        if (tapped == _front)
            OnSelectedCharClicked.Invoke();
        else
            GoTo(tapped);
    }

    public void OnScroll(PointerEvent pointer)
    {
        var turn = pointer.Scroll.X - pointer.Scroll.Y;
        _notches = turn * _notches < 0 ? turn : _notches + turn;
        var whole = (int)_notches;
        if (whole == 0)
            return;

        _notches -= whole;
        Move(whole);
    }

    protected override void OnEnable()
    {
        base.OnEnable();

        // Some animals may wear another skin by now.
        _missing.Clear();
        _missing.AddRange(_chars.Where(static one => !one.IsWhole));
    }

    protected override void OnDisable()
    {
        foreach (var one in _chars)
            one.Pose(false);

        _hasArrived = false;
        base.OnDisable();
    }

    protected override void Update()
    {
        if (_motion == null)
            return;

        if (!IsCovered && Guidance is not { IsLeading: true })
            HearKeys();

        if (_hasArrived)
            _chars[_front].SetHeard(!IsCovered);

        _motion.Update(Runtime.Current.Time.Delta);
        Tick();
        LoadMissing();
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        Arrange();
        Welcome();
    }

    protected override void Arrange()
    {
        if (_motion == null)
            return;

        for (var i = 0; i < _chars.Length; i++)
            Arrange(_chars[i], _motion.PlaceOf(i));
    }

    partial void OnCharactersChanged()
    {
        foreach (var one in _chars)
        {
            one.Unload();
            if (one.State.Exists())
                one.State.SceneObject.Destroy();
        }

        if (_ring.Exists())
            _ring.Destroy();

        _ring = new SceneObject("Ring", Land);

        // Turned so that the left of the ring is the viewer's left.
        (_ring.Transform.LocalEulerAngles, _ring.Transform.LocalScale) = (new Vector3(0, 180, 0), new Vector3(MetresPerUnit));
        _chars = [.. Characters.Select(character => new SelectableChar(character, _ring, _stand, _standHeight, SceneObject))];

        _motion = new RingMotion(_chars.Length, _xDiff, _inertiaDrag, this);
        (_front, _hasArrived) = (-1, false);
        _missing.Clear();
        _missing.AddRange(_chars);
        _sky = Land.GetComponentInChildren<RingSky>();
        SetSelectedChar(_wanted);
    }

    private void HearKeys()
    {
        if (IsStruck(Key.Left) || IsStruck(Key.A))
            Previous();
        else if (IsStruck(Key.Right) || IsStruck(Key.D))
            Next();
    }

    /// <summary>Whether a key was pressed, or is held and the ring has followed: held keys repeat faster than it turns.</summary>
    private bool IsStruck(Key key) =>
        Input.WasPressed(key) || (Input.WasStruck(key) && MathF.Abs(_motion!.PlaceOf(_motion.Heading)) < NearFront * _xDiff);

    private void Move(int step)
    {
        // The first animals come a moment after the screen.
        if (_motion != null)
            GoTo(((_motion.Heading - step) % _chars.Length + _chars.Length) % _chars.Length);
    }

    private void GoTo(int index) => _motion!.GoTo(index, isAnimated: true);

    /// <summary>Plays a tick for every animal that passes the front.</summary>
    private void Tick()
    {
        if (_passing == _motion!.Nearest)
            return;

        _passing = _motion.Nearest;
        if (_motion.IsHeld || _motion.IsTurning)
            SoundsManager.Play(SoundType.ButtonChangeSelectChar, SceneObject);
    }

    private void Arrange(SelectableChar one, float place)
    {
        one.Distance = place;
        one.IsSeen = MathF.Abs(place) < AnimalsInView * _xDiff;
        if (!one.IsSeen)
            return;

        one.SetPosition(place, _xDiff, _minScale, _maxScale);
        if (!one.State.Exists())
            return;

        var feet = one.Floor.Position;
        one.State.SetPosition(Find(feet), Find(feet + new Vector3(0, one.Height * one.Floor.LocalScale.X * MetresPerUnit, 0)), one.Front);
    }

    /// <summary>Creates missing animals within the time of a frame, the nearest to the front first.</summary>
    private void LoadMissing()
    {
        if (IsComplete)
            return;

        var end = Stopwatch.GetTimestamp() + (long)(LoadingSeconds * Stopwatch.Frequency);
        _missing.Sort(static (a, b) => MathF.Abs(a.Distance).CompareTo(MathF.Abs(b.Distance)));
        for (var i = 0; i < Math.Min(MaxModelsAtOnce, _missing.Count); i++)
        {
            var one = _missing[i];
            while (Load(one))
            {
                if (Stopwatch.GetTimestamp() > end)
                    return;
            }
        }

        _missing.RemoveAll(static one => one.IsWhole);
    }

    private bool Load(SelectableChar one)
    {
        if (one.State.Exists())
            return one.Load() && Show(one);

        one.State = Assets.Load<CharStateView>()!.SceneObject.Instantiate(_states.SceneObject).GetComponent<CharStateView>()!;
        one.State.Character = one.Character;
        return true;
    }

    private bool Show(SelectableChar one)
    {
        one.Pose(_hasArrived && one == _chars[_front]);
        return true;
    }

    /// <summary>Lets the animal in front greet the player, and tells the screen when it is another one than before.</summary>
    private void Welcome()
    {
        if (_motion == null || _chars.Length == 0)
            return;

        var front = _motion.Heading;
        var hasArrived = !_motion.IsHeld && !_motion.IsTurning && MathF.Abs(_motion.PlaceOf(front)) < 1;
        if (front == _front && hasArrived == _hasArrived)
            return;

        if (_front >= 0)
            _chars[_front].Pose(false);

        var isNew = front != _front;
        (_front, _hasArrived) = (front, hasArrived);
        _chars[front].Pose(hasArrived);
        if (isNew && _sky.Exists())
            _sky.Hue = _chars[front].Character.Hue;

        if (isNew)
            OnCharChange.Invoke(_chars[front].Character);
    }

    private int FindNearest(float x)
    {
        var (nearest, distance) = (0, float.MaxValue);
        for (var i = 0; i < _chars.Length; i++)
        {
            if (_chars[i].IsSeen && MathF.Abs(Find(_chars[i].Floor.Position).X - x) is var away && away < distance)
                (nearest, distance) = (i, away);
        }

        return nearest;
    }
}
