using System.Numerics;
using Engine.Rendering;
using Game.Match.WorldHud;

namespace Game.Match.Drops;

/// <summary>
/// Arranges the titles of items near the player. Titles never overlap each other, the player or opponents; the nearest item comes first.
/// </summary>
public sealed partial class DroppableTitles
{
    [Dependency] private partial PictureCover Cover { get; }

    /// <summary>World units within which titles appear, and beyond which they disappear. If both were the same, titles at the edge would flicker.</summary>
    private const float Reach = 5, ReachToLeave = 6.5f;

    /// <summary>Maximum number of titles. More would distract from the fight.</summary>
    private const int MostTitles = 4;

    /// <summary>How often players are told to stay until they have an item. Afterwards they probably leave it on purpose.</summary>
    private const int MostStayHints = 2;

    /// <summary>Seconds for which a title stays hidden after something else took its place. It avoids flicker while the player runs past, and during a fight.</summary>
    private const float HiddenSeconds = 0.5f;

    /// <summary>Area of the player's animal and name on the screen's plane, relative to the animal's feet, in world units.</summary>
    private static readonly Rect Animal = new(-0.9f, 0, 1.8f, 2.3f);

    private readonly List<DroppableRenderer> _droppables = [];
    private readonly List<(DroppableRenderer Droppable, float Distance)> _near = [];
    private readonly List<Rect> _taken = [];
    private int _frame = -1;
    private int _lessons;

    /// <summary>Useful items in view.</summary>
    public IEnumerable<DroppableRenderer> Useful => _droppables.Where(static droppable => droppable.IsUseful);

    /// <summary>True while the player reads another text. Items then show only their names.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>An item near the player that shows more than its name; null if there is none.</summary>
    public DroppableRenderer? Explaining => _droppables.Find(static droppable => droppable is { IsTitleShown: true, News: not null });

    /// <summary>The item on which the player stands, marked on the screen. Only this one can be exchanged.</summary>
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

    /// <summary>True if no other item is nearer to a position.</summary>
    public bool IsNearest(DroppableRenderer droppable, Vector3 place) =>
        _droppables.MinBy(other => Vector3.DistanceSquared(place, other.Transform.Position)) == droppable;

    /// <summary>Called when the player has left an item too early. Returns true if the player should read that it takes time.</summary>
    public bool TeachesToStay() => _lessons++ < MostStayHints;

    /// <summary>Returns the area of the text about the item at the player's feet, in shares of the screen; empty if there is none.</summary>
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

    /// <summary>Arranges all titles. Only the first call in each frame has an effect.</summary>
    public void Arrange(Vector3 reader)
    {
        var frame = Runtime.Current.Time.FrameCount;
        if (_frame == frame)
            return;

        _frame = frame;
        foreach (var droppable in _droppables)
        {
            // The item below the player comes first, then the one that the player has just left.
            var distance = droppable.IsMeant ? 0 : droppable.IsAdvising ? float.Epsilon : Vector3.DistanceSquared(reader, droppable.Transform.Position);
            var reach = droppable.IsTitleShown ? ReachToLeave : Reach;
            if (distance >= reach * reach || !droppable.HasTitle)
            {
                droppable.ShowTitle(false);
                continue;
            }

            // The title moves to the player's feet, because the animal would otherwise hide it.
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
            var isFree = _taken.Count <= MostTitles && !Cover.HasOpponent(view) && !Cover.Hides(view);
            foreach (var other in _taken)
                isFree &= !area.Overlaps(other);

            if (!isFree)
                droppable.SilentUntil = now + HiddenSeconds;

            isFree &= now >= droppable.SilentUntil;
            droppable.ShowTitle(isFree);
            if (isFree)
                _taken.Add(area);
        }

        // The lists are cleared at once, so that they do not keep references to objects of a finished match.
        _near.Clear();
        _taken.Clear();
    }
}
