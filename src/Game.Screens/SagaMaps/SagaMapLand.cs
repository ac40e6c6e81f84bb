using System.Diagnostics;
using System.Numerics;
using Engine.Ui;
using Game.Match.Arena;
using Game.Platform.Geometry;
using Game.Screens.Widgets;

namespace Game.Screens.SagaMaps;

/// <summary>
/// The islands with the levels of the saga map:
/// <c>&lt;SagaMapLand land="@SagaMapSea" islands="@SagaMeadow, @SagaBeach" levels="{Levels}" onLevel="Open"/&gt;</c>.
/// </summary>
/// <remarks>The player scrolls through the land with a finger. The islands in sight are created first, and the others a little in each frame.</remarks>
public sealed partial class SagaMapLand : LandView
{
    [Dependency] private static partial Engine.Rendering.Screen Screen { get; }

    /// <summary>Seconds in each frame that creating further parts may take.</summary>
    private const double LoadingSeconds = 0.004;

    private const float SecondsToAppear = 0.25f;

    /// <summary>The number of stops that are created at the same time.</summary>
    private const int MostStopsAtOnce = 6;

    /// <summary>Distance of an opened level from the middle of the screen, in design units. Its missions show to the right of it.</summary>
    private const float LevelLeftOfMiddle = 560;

    /// <summary>Distance beyond the edge of the screen, in design units, within which stops count as visible, since they may reach into the screen.</summary>
    private const float Margin = 320;

    [Field] private SagaMapIsland[] _islands = [];

    /// <summary>The templates of the pieces before the first island and behind the last one.</summary>
    [Field] private SceneObject _start = null!, _goal = null!;

    /// <summary>The width of each piece, with its share of the sea, in metres.</summary>
    [Field] private float _islandWidth = 32;

    /// <summary>The Z position of the levels' middle row, in metres. At this depth the land follows a finger exactly.</summary>
    [Field] private float _middle = 1;

    [Part] private ScrollRect _scroll = null!;
    [Part] private RectTransform _way = null!;
    [Part] private RectTransform _stops = null!;
    [Part] private CanvasGroup _veil = null!;

    private readonly List<SagaMapStop> _missing = [];
    private SagaMapIsland[] _route = [];
    private SagaMapStop[] _levels = [];

    /// <summary>The pieces of the land: the start, the islands and the goal. Null for those that are not created yet.</summary>
    private Clearing?[] _made = [];

    private float _unitsPerMetre = 100;
    private float _seenFrom = float.NaN;
    private Tween _journey;

    /// <summary>The level that the camera was moved to, or 0 once the player has scrolled elsewhere.</summary>
    private int _wanted;

    /// <summary>All levels, in the order in which they are played.</summary>
    [Bind] public partial IReadOnlyList<SagaMapLevelViewModel> Levels { get; set; } = [];

    /// <summary>Raised with the level that the player taps.</summary>
    [Field] public ObjectEvent<SagaMapLevelViewModel> OnLevel { get; private set; } = new();

    /// <summary>Whether the camera is moving to a level.</summary>
    public bool IsScrolling => _journey.IsAlive;

    /// <summary>Whether the islands in sight are complete.</summary>
    public override bool IsWhole => _made.Length > 0 && FindMissing(isSeen: true) < 0;

    /// <summary>Whether all islands and stops are complete.</summary>
    public bool IsComplete => _made.Length > 0 && _missing.Count == 0 && FindMissing(isSeen: false) < 0;

    protected override Vector3 Place => new(-3000, 0, 1000);

    private float EyeX => Eye.Transform.LocalPosition.X;

    /// <summary>Moves the camera to where a level is beside its missions.</summary>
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

    /// <summary>The button of a level; null until it was created.</summary>
    public SagaMapLevelView? FindView(int level) => Find(level)?.View;

    /// <summary>The height of a level above the middle of the screen, in design units. It does not depend on the scrolling.</summary>
    public float FindHeight(int level) => Find(level) is { } stop ? Find(Land.Transform.Position + stop.Spot).Y - RectTransform.Size.Y / 2 : 0;

    protected override void OnEnable()
    {
        base.OnEnable();
        _seenFrom = float.NaN;
    }

    protected override void OnDisable()
    {
        // Frees the animals out of sight. A player who comes back finds those in sight at once.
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
            // The player has scrolled.
            _wanted = 0;
            Look();
        }

        // The land fades in once everything in sight is complete.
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
        // Only a new season has other levels. Within a season just their states change.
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

    /// <summary>Returns the islands for the levels, by the names of their mission groups. Groups that match no island take the next one in turn.</summary>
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

    /// <summary>The camera's X position at which a level is beside its missions.</summary>
    private float FindEyeFor(SagaMapStop stop)
    {
        var place = Land.Transform.Position + stop.Spot;
        return stop.Spot.X + LevelLeftOfMiddle / (Find(place + Vector3.UnitX).X - Find(place).X);
    }

    /// <summary>The scroll position that belongs to an X position of the camera.</summary>
    private float PlaceFor(float eye) => (FindEyeFor(_levels[0]) - eye) * _unitsPerMetre;

    private SagaMapStop? Find(int level) => Array.Find(_levels, stop => stop.Level.Level == level);

    private void Move(float place)
    {
        _way.AnchoredPosition = _way.AnchoredPosition with { X = place };
        Look();
    }

    /// <summary>Moves the camera to the scroll position.</summary>
    private void Look()
    {
        _seenFrom = _way.AnchoredPosition.X;
        Eye.Transform.LocalPosition = Eye.Transform.LocalPosition with { X = FindEyeFor(_levels[0]) - _seenFrom / _unitsPerMetre };
        ShowStops();
    }

    /// <summary>The X position of a piece's middle. Piece 0 lies before the first island.</summary>
    private float MiddleOf(int piece) => (piece - 0.5f) * _islandWidth;

    private bool IsInSight(int piece) => MathF.Abs(MiddleOf(piece) - EyeX) < _islandWidth / 2 + RectTransform.Size.X / 2 / _unitsPerMetre;

    /// <summary>Returns the index of the nearest piece that is not complete; -1 if there is none.</summary>
    /// <param name="isSeen">Considers only pieces in sight.</param>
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

    /// <summary>Creates missing parts, the nearest first, as far as the frame has time for it.</summary>
    private void LoadMissing()
    {
        MakeIsland();
        if (_missing.Count == 0)
            return;

        var end = Stopwatch.GetTimestamp() + (long)(LoadingSeconds * Stopwatch.Frequency);
        var eye = EyeX;
        _missing.Sort((a, b) => MathF.Abs(a.Spot.X - eye).CompareTo(MathF.Abs(b.Spot.X - eye)));
        for (var i = 0; i < Math.Min(_missing.Count, MostStopsAtOnce) && Stopwatch.GetTimestamp() < end; i++)
        {
            if (_missing[i].Load())
                _missing.RemoveAt(i--);
        }
    }

    /// <summary>Creates one island at a time, since each uses all spare cores.</summary>
    private void MakeIsland()
    {
        if (Array.Exists(_made, static piece => piece is { IsReady: false }) || FindMissing(isSeen: false) is not (>= 0 and var next))
            return;

        // The plants on the piece need its position as they are created.
        var root = new SceneObject($"Piece {next}", Land);
        root.Transform.LocalPosition = new Vector3(MiddleOf(next), 0, 0);
        _made[next] = (next == 0 ? _start : next == _made.Length - 1 ? _goal : _route[next - 1].SceneObject).Instantiate(root).GetComponent<Clearing>();
    }
}
