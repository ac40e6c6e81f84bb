using System.Numerics;
using Engine.Ui;
using Game.Account.SagaMaps;
using Game.Platform.Geometry;

namespace Game.Screens.SagaMaps;

/// <summary>A level's stop on the map: its button, the stepping stones that lead to it, and its animal.</summary>
internal sealed partial class SagaMapStop
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Distances in metres: between two stones, and between the last stone and a level.</summary>
    private const float Step = 0.52f, Room = 0.75f;

    private const int CurveSteps = 24;

    private readonly SagaMapLand _map;
    private readonly SceneObject _land;
    private readonly RectTransform _parent;
    private readonly Vector3[] _way;
    private readonly int _index;
    private readonly SagaMapAnimal _animal;
    private SagaMapBridgeView? _bridge;
    private (Vector2 At, float Scale, bool IsSeen) _shown;
    private SagaMapLevelViewModel _level;

    /// <param name="way">The positions of all levels.</param>
    public SagaMapStop(SagaMapLand map, SagaMapLevelViewModel level, SceneObject land, RectTransform parent, Vector3[] way, int index)
    {
        (_map, _level, _land, _parent, _way, _index) = (map, level, land, parent, way, index);
        _animal = new SagaMapAnimal(land, Spot);
    }

    public Vector3 Spot => _way[_index];

    /// <summary>The view of the level; null until the stop is created.</summary>
    public SagaMapLevelView? View { get; private set; }

    public SagaMapLevelViewModel Level
    {
        get => _level;
        set
        {
            if (_level == value)
                return;

            _level = value;
            Refresh();
        }
    }

    /// <summary>Does the next step of creating the stop.</summary>
    /// <returns>True once the stop is complete.</returns>
    public bool Load()
    {
        if (!View.Exists())
        {
            View = Assets.Load<SagaMapLevelView>()!.SceneObject.Instantiate(_parent.SceneObject).GetComponent<SagaMapLevelView>()!;
            View.SceneObject.Name = $"Level {Level.Level}";
            View.OnClick.Add(() => _map.OnLevel.Invoke(Level));
            LayBridge();
            Refresh();
            View.SetVisible(_shown.IsSeen);
            Place();
            return false;
        }

        return _animal.Load(Level.CharId);
    }

    /// <param name="scale">The button's scale, which is smaller for levels farther away.</param>
    public void Show(Vector2 at, float scale, bool isSeen)
    {
        var wasSeen = _shown.IsSeen;
        _shown = (at, scale, isSeen);
        _animal.IsSeen = isSeen;
        if (!View.Exists())
            return;

        View.SetVisible(isSeen);

        // A button that has just left the screen is moved once more, so that it does not stay at the edge and take taps.
        if (isSeen || wasSeen)
            Place();
    }

    /// <summary>Plays the animal's greeting as the player opens the level.</summary>
    public void Welcome() => _animal.Greet();

    /// <summary>Frees the animal if it is out of sight.</summary>
    public void Leave()
    {
        if (!_shown.IsSeen)
            _animal.Unload();
    }

    public void Destroy()
    {
        _animal.Destroy();
        if (View.Exists())
            View.SceneObject.Destroy();
        if (_bridge.Exists())
            _bridge.SceneObject.Destroy();
    }

    private void Place()
    {
        View!.RectTransform.AnchoredPosition = _shown.At;
        View.RectTransform.LocalScale = new Vector3(_shown.Scale);
    }

    private void Refresh()
    {
        if (_bridge.Exists())
            _bridge.Show(_level.State, _level.IsNews);

        if (_level.IsNews && View.Exists() && View.IsLocked)
            Open().Forget();
        else
            ShowLevel();
    }

    /// <summary>Unlocks the level on the map after the stones to it have lit up.</summary>
    private async Task Open()
    {
        await GameTask.Delay(SagaMapBridgeView.SecondsToFill);
        if (View.Exists())
            ShowLevel();
    }

    private void ShowLevel()
    {
        _animal.IsLocked = _level.State == SagaMapLevelStateEnum.Locked;
        if (View.Exists())
            View.Setup(_level);
    }

    private void LayBridge()
    {
        if (_index == 0)
            return;

        var stones = FindStones();
        if (stones.Count == 0)
            return;

        _bridge = new SceneObject("Bridge", _land).AddComponent<SagaMapBridgeView>();
        _bridge.Transform.SetPose(Vector3.Zero, Quaternion.Identity);
        _bridge.Lay(Assets.Load<Engine.Sculpting.Model>("SagaStone")!, [.. stones]);
    }

    /// <summary>Places the stones between the level before and this one, on a smooth curve through all levels.</summary>
    private List<Vector3> FindStones()
    {
        Vector2 At(int index) => _way[Math.Clamp(index, 0, _way.Length - 1)].ToVector2();

        var (before, from, to, after) = (At(_index - 2), At(_index - 1), At(_index), At(_index + 1));
        var stones = new List<Vector3>();
        var (last, walked) = (from, 0f);
        var next = Room;
        for (var i = 1; i <= CurveSteps; i++)
        {
            var place = Follow(before, from, to, after, i / (float)CurveSteps);
            walked += Vector2.Distance(last, place);
            last = place;
            if (walked < next || Vector2.Distance(place, to) < Room)
                continue;

            stones.Add(_land.Transform.Position + place.ToVector3());
            next = walked + Step;
        }

        return stones;
    }

    /// <summary>Returns a point on a Catmull-Rom spline.</summary>
    private static Vector2 Follow(Vector2 before, Vector2 from, Vector2 to, Vector2 after, float share) =>
        0.5f * (2 * from + (to - before) * share + (2 * before - 5 * from + 4 * to - after) * (share * share) + (3 * from - before - 3 * to + after) * (share * share * share));
}
