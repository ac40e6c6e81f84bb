using System.Numerics;
using Engine.Rendering;
using Game.Match.WorldHud;

namespace Game.Match.Drops;

/// <summary>Tells a player what lies around him; where titles would lie over each other, only the nearest thing's is shown, and none lies over him or others.</summary>
public sealed partial class DroppableTitles
{
    [Dependency] private partial PictureCover Cover { get; }

    private const float Reach = 5;

    /// <summary>More would be louder than the fight.</summary>
    private const int MostTitles = 4;

    /// <summary>Whoever still leaves things behind after that wants to.</summary>
    private const int LessonsInStaying = 2;

    /// <summary>Whoever fights beside a thing shall not make its title flicker.</summary>
    private const float SecondsOfCalm = 0.5f;

    /// <summary>The part of the picture that the player's animal and his name take, from its feet on.</summary>
    private static readonly Rect Animal = new(-0.9f, 0, 1.8f, 2.3f);

    private readonly List<DroppableRenderer> _droppables = [];
    private readonly List<(DroppableRenderer Droppable, float Distance)> _near = [];
    private readonly List<Rect> _taken = [];
    private int _frame = -1;
    private int _lessons;

    /// <summary>What is in sight and worth taking.</summary>
    public IEnumerable<DroppableRenderer> Useful => _droppables.Where(static droppable => droppable.IsUseful);

    /// <summary>The player reads something else, so that things only say what they are called.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>A thing near the player that has more to say than what it is called.</summary>
    public DroppableRenderer? Explaining => _droppables.Find(static droppable => droppable is { IsTitleShown: true, News: not null });

    /// <summary>What the player stands on and sees marked: only this can be exchanged.</summary>
    public DroppableController? Meant
    {
        get
        {
            var meant = _droppables.Find(static droppable => droppable.IsMeant);
            return meant.Exists() ? meant.GetComponentInParent<DroppableController>() : null;
        }
    }

    public void Add(DroppableRenderer droppable) => _droppables.Add(droppable);

    public void Remove(DroppableRenderer droppable) => _droppables.Remove(droppable);

    /// <summary>Nothing else lies nearer to a place.</summary>
    public bool IsNearest(DroppableRenderer droppable, Vector3 place) =>
        _droppables.MinBy(other => Vector3.DistanceSquared(place, other.Transform.Position)) == droppable;

    /// <summary>The player has gone on before he got something, and shall read that this takes time.</summary>
    public bool TeachesToStay() => _lessons++ < LessonsInStaying;

    /// <summary>Where the player reads about what he stands on or has just left, as shares of the picture; empty if nowhere.</summary>
    public Rect FindAdvice()
    {
        var camera = Camera.Main;
        foreach (var droppable in _droppables)
        {
            if ((droppable.IsMeant || droppable.IsAdvising) && droppable.IsTitleShown && camera.Exists())
                return droppable.GetTitleView(camera);
        }

        return default;
    }

    /// <summary>Does its work once a frame, no matter how many ask for it.</summary>
    public void Arrange(Vector3 reader)
    {
        var frame = Runtime.Current.Time.FrameCount;
        if (_frame == frame)
            return;

        _frame = frame;
        foreach (var droppable in _droppables)
        {
            // What he stands on comes first, then what he has just left.
            var distance = droppable.IsMeant ? 0 : droppable.IsAdvising ? float.Epsilon : Vector3.DistanceSquared(reader, droppable.Transform.Position);
            if (distance >= Reach * Reach || !droppable.HasTitle)
            {
                droppable.ShowTitle(false);
                continue;
            }

            // Otherwise the animal would hide why it does not get the thing on which it stands.
            droppable.PlaceTitle(droppable.IsMeant || droppable.IsAdvising ? reader : droppable.Transform.Position);
            _near.Add((droppable, distance));
        }

        var (camera, now) = (Camera.Main, Runtime.Current.Time.Now);
        _near.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        if (_near is [var (nearest, _), ..])
            _taken.Add(new Rect(nearest.FindInPicture(reader) + Animal.Min, Animal.Size));

        foreach (var (droppable, _) in _near)
        {
            var area = droppable.GetTitleArea();
            var view = camera.Exists() ? droppable.GetTitleView(camera) : default;
            if (Cover.HasOpponent(view))
                droppable.SilentUntil = now + SecondsOfCalm;

            var isFree = _taken.Count <= MostTitles && now >= droppable.SilentUntil && !Cover.Hides(view);
            foreach (var other in _taken)
                isFree &= !area.Overlaps(other);

            droppable.ShowTitle(isFree);
            if (isFree)
                _taken.Add(area);
        }

        // Whoever leaves the match must not be held here.
        _near.Clear();
        _taken.Clear();
    }
}
