using System.Diagnostics;
using System.Numerics;
using Engine.Ui;
using Game.Match.Arena;
using Game.Platform.Geometry;
using Game.Screens.Widgets;

namespace Game.Screens.SagaMaps;

/// <summary>The islands along which the way of the saga map leads, with its levels: <c>&lt;SagaMapLand land="@SagaMapSea" islands="@SagaMeadow, @SagaBeach" levels="{Levels}" onLevel="Open"/&gt;</c>.</summary>
/// <remarks>A finger draws the whole land along. What the player sees first is made first, and the rest while he looks.</remarks>
public sealed partial class SagaMapLand : LandView
{
    [Dependency] private static partial Engine.Rendering.Screen Screen { get; }

    /// <summary>How long what is still missing may take in a frame.</summary>
    private const double LoadingSeconds = 0.004;

    private const float SecondsToAppear = 0.25f;

    /// <summary>So many stops are made at the same time.</summary>
    private const int MostAtOnce = 6;

    /// <summary>Where a level stands that the player has opened: beside its missions.</summary>
    private const float LeftOfMiddle = 470;

    /// <summary>What is so far beyond the edge of the screen may still reach into it.</summary>
    private const float Margin = 320;

    [Field] private SagaMapIsland[] _islands = [];

    /// <summary>What lies before the first island, and what waits behind the last one.</summary>
    [Field] private SceneObject _start = null!, _goal = null!;

    /// <summary>How wide each of them is, with its share of the sea.</summary>
    [Field] private float _islandWidth = 32;

    /// <summary>The middle of the way, from front to back: there the land follows a finger exactly.</summary>
    [Field] private float _middle = 1;

    [Part] private ScrollRect _scroll = null!;
    [Part] private RectTransform _way = null!;
    [Part] private RectTransform _stops = null!;
    [Part] private CanvasGroup _veil = null!;

    private readonly List<SagaMapStop> _missing = [];
    private SagaMapIsland[] _route = [];
    private SagaMapStop[] _levels = [];

    /// <summary>The sea before the way, its islands and what lies behind them, as far as there was time to make them.</summary>
    private Clearing?[] _made = [];

    private float _unitsPerMetre = 100;
    private float _seenFrom = float.NaN;
    private Tween _journey;

    /// <summary>The level to which the land was brought, until the player draws it elsewhere.</summary>
    private int _wanted;

    /// <summary>All levels, in the order of the way.</summary>
    [Bind] public partial IReadOnlyList<SagaMapLevelViewModel> Levels { get; set; } = [];

    /// <summary>Tells which level was tapped.</summary>
    [Field] public ObjectEvent<SagaMapLevelViewModel> OnLevel { get; private set; } = new();

    /// <summary>The land is on its way to a level.</summary>
    public bool IsScrolling => _journey.IsAlive;

    /// <summary>The islands in sight are there, with everything on them.</summary>
    public override bool IsWhole => _made.Length > 0 && FindMissing(isSeen: true) < 0;

    /// <summary>Nothing is missing on the whole way.</summary>
    public bool IsComplete => _made.Length > 0 && _missing.Count == 0 && FindMissing(isSeen: false) < 0;

    protected override Vector3 Place => new(-3000, 0, 1000);

    private float EyeX => Eye.Transform.LocalPosition.X;

    /// <summary>Brings a level to where it stands while its missions show, at once or on a journey.</summary>
    public void ScrollToLevel(int level, float seconds)
    {
        if (IsScrolling)
            return;

        _wanted = level;
        if (Find(level) is not { } stop)
            return;

        _scroll.StopMovement();
        var (from, to) = (_way.AnchoredPosition.X, PlaceFor(FindEyeFor(stop)));
        stop.Welcome();
        if (seconds > 0)
            _journey = Tween.Value(from, to, seconds, Move).For(this);
        else
            Move(to);
    }

    /// <summary>The button of a level; none while nobody has come near it.</summary>
    public SagaMapLevelView? FindView(int level) => Find(level)?.View;

    /// <summary>How high a level stands on the screen, from its middle, wherever the land is drawn to.</summary>
    public float FindHeight(int level) => Find(level) is { } stop ? Find(Land.Transform.Position + stop.Spot).Y - RectTransform.Size.Y / 2 : 0;

    protected override void OnEnable()
    {
        base.OnEnable();
        _seenFrom = float.NaN;
    }

    protected override void OnDisable()
    {
        // Whoever comes back finds the animals again that he sees first; the others may go.
        foreach (var stop in _levels)
            stop.Leave();

        _missing.Clear();
        _missing.AddRange(_levels);
        base.OnDisable();
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (_levels.Length == 0)
            return;

        if (_way.AnchoredPosition.X != _seenFrom)
        {
            // From here on the player goes where he likes.
            _wanted = 0;
            Look();
        }

        // Nobody travels through thin air.
        _veil.Alpha = IsWhole ? MathF.Min(1, _veil.Alpha + Runtime.Current.Time.UnscaledDelta / SecondsToAppear) : 0;
        LoadMissing();
    }

    protected override void Arrange()
    {
        var middle = Land.Transform.Position + new Vector3(EyeX, 0, _middle);
        _unitsPerMetre = Find(middle + Vector3.UnitX).X - Find(middle).X;
        if (_levels.Length == 0)
            return;

        _way.SizeDelta = _way.SizeDelta with { X = RectTransform.Size.X - PlaceFor(FindEyeFor(_levels[^1])) };
        Move(PlaceFor(Find(_wanted) is { } stop ? FindEyeFor(stop) : EyeX));
    }

    partial void OnLevelsChanged()
    {
        // The next season leads elsewhere.
        if (Levels.Select(static level => (level.Group, level.CharId)).SequenceEqual(_levels.Select(static stop => (stop.Level.Group, stop.Level.CharId))))
        {
            for (var i = 0; i < _levels.Length; i++)
                _levels[i].Level = Levels[i];

            return;
        }

        foreach (var stop in _levels)
            stop.Destroy();

        foreach (var island in _made)
        {
            if (island.Exists())
                island.Transform.Parent!.SceneObject.Destroy();
        }

        _route = [.. FindRoute()];
        Vector3[] places = [.. _route.SelectMany((island, i) => island.Stops.Select(stop => stop.ToVector3() + new Vector3((i + 0.5f) * _islandWidth, 0, 0))).Take(Levels.Count)];
        _levels = [.. places.Select((_, i) => new SagaMapStop(this, Levels[i], Land, _stops, places, i))];
        _made = new Clearing?[_route.Length + 2];
        _missing.Clear();
        _missing.AddRange(_levels);
        Arrange();
    }

    /// <summary>The islands that the levels belong to; where none is named, the next one.</summary>
    private IEnumerable<SagaMapIsland> FindRoute()
    {
        for (int level = 0, number = 0; level < Levels.Count; number++)
        {
            var group = Levels[level].Group;
            var named = Array.FindIndex(_islands, one => group.StartsWith($"{one.Theme}_", StringComparison.Ordinal));
            var island = _islands[named >= 0 ? named : number % _islands.Length];
            level += island.Stops.Length;
            yield return island;
        }
    }

    /// <summary>Where the camera stands when a level is beside its missions.</summary>
    private float FindEyeFor(SagaMapStop stop)
    {
        var place = Land.Transform.Position + stop.Spot;
        return stop.Spot.X + LeftOfMiddle / (Find(place + Vector3.UnitX).X - Find(place).X);
    }

    /// <summary>How far the way is drawn along when the camera stands there.</summary>
    private float PlaceFor(float eye) => (FindEyeFor(_levels[0]) - eye) * _unitsPerMetre;

    private SagaMapStop? Find(int level) => Array.Find(_levels, stop => stop.Level.Level == level);

    private void Move(float place)
    {
        _way.AnchoredPosition = _way.AnchoredPosition with { X = place };
        Look();
    }

    /// <summary>Lets the camera follow the way.</summary>
    private void Look()
    {
        _seenFrom = _way.AnchoredPosition.X;
        Eye.Transform.LocalPosition = Eye.Transform.LocalPosition with { X = FindEyeFor(_levels[0]) - _seenFrom / _unitsPerMetre };
        ShowStops();
    }

    /// <summary>Where the middle of a piece of the land is; the first one lies before the way.</summary>
    private float MiddleOf(int piece) => (piece - 0.5f) * _islandWidth;

    private bool IsInSight(int piece) => MathF.Abs(MiddleOf(piece) - EyeX) < _islandWidth / 2 + RectTransform.Size.X / 2 / _unitsPerMetre;

    /// <summary>The nearest piece that is not there yet; -1 when there is none.</summary>
    /// <param name="isSeen">Only those in sight count.</param>
    private int FindMissing(bool isSeen)
    {
        var nearest = -1;
        for (var i = 0; i < _made.Length; i++)
        {
            if (_made[i] is not { IsReady: true } && (!isSeen || IsInSight(i)) && (nearest < 0 || MathF.Abs(MiddleOf(i) - EyeX) < MathF.Abs(MiddleOf(nearest) - EyeX)))
                nearest = i;
        }

        return nearest;
    }

    private void ShowStops()
    {
        var width = RectTransform.Size.X;
        foreach (var stop in _levels)
        {
            var place = Land.Transform.Position + stop.Spot;
            var at = Find(place);
            stop.Show(at, (Find(place + Vector3.UnitX).X - at.X) / _unitsPerMetre, at.X > -Margin && at.X < width + Margin);
        }
    }

    /// <summary>Makes what is missing, the nearest first, as far as there is time.</summary>
    private void LoadMissing()
    {
        MakeIsland();
        if (_missing.Count == 0)
            return;

        var end = Stopwatch.GetTimestamp() + (long)(LoadingSeconds * Stopwatch.Frequency);
        var eye = EyeX;
        _missing.Sort((a, b) => MathF.Abs(a.Spot.X - eye).CompareTo(MathF.Abs(b.Spot.X - eye)));
        for (var i = 0; i < Math.Min(_missing.Count, MostAtOnce) && Stopwatch.GetTimestamp() < end; i++)
        {
            if (_missing[i].Load())
                _missing.RemoveAt(i--);
        }
    }

    /// <summary>One after the other: each takes all that the machine has to spare.</summary>
    private void MakeIsland()
    {
        if (Array.Exists(_made, static piece => piece is { IsReady: false }) || FindMissing(isSeen: false) is not (>= 0 and var next))
            return;

        // What grows there asks for the place at once.
        var root = new SceneObject($"Piece {next}", Land);
        root.Transform.LocalPosition = new Vector3(MiddleOf(next), 0, 0);
        _made[next] = (next == 0 ? _start : next == _made.Length - 1 ? _goal : _route[next - 1].SceneObject).Instantiate(root).GetComponent<Clearing>();
    }
}
