using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Game.Match.Drops;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>
/// Lines from the camera to the player's animal, to all visible animals
/// and to useful items. Tall objects on these lines become transparent.
/// </summary>
internal sealed partial class SightLine
{
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }
    [Dependency] private partial DroppableTitles Drops { get; }

    /// <summary>
    /// Opacity of an object that blocks the view. Near the camera such an
    /// object covers half of the screen, and a higher value would hide a fight.
    /// </summary>
    public const float Opacity = 0.1f;

    private const float AnimalRadius = 0.3f;

    /// <summary>Distance in world units from the player's own animal beyond which other animals are off the screen.</summary>
    private const float Reach = 15;

    /// <summary>
    /// Distance to the player within which items show through trees, in world units. A larger one would make half of a forest transparent.
    /// </summary>
    private const float ReachOfDrops = 6;

    /// <summary>
    /// Length of the lines in world units. No object that can become transparent is tall enough to block the view from farther away.
    /// </summary>
    private const float LongestWay = 12;

    /// <summary>Number of points on the player's way to safety that have to stay visible.</summary>
    private const int PlacesOnWay = 3;

    private readonly List<(Vector3 Place, Vector3 ToCamera, bool IsThing)> _ways = [];
    private Vector3 _middle;
    private int _frame = -1;

    /// <summary>Place to which the arrows on the ground currently lead the player.</summary>
    public Vector3? Destination { get; set; }

    /// <summary>Returns the opacity for a round object.</summary>
    /// <param name="isRoof">True for roofs, which must not reveal items below them.</param>
    public float OpacityOf(Vector3 center, float radius, bool isRoof = false)
    {
        Refresh();
        if (_ways.Count == 0 || Vector3.DistanceSquared(center, _middle) > (Reach + LongestWay) * (Reach + LongestWay))
            return 1;

        foreach (ref readonly var way in CollectionsMarshal.AsSpan(_ways))
        {
            if (way.IsThing && isRoof)
                continue;

            var away = center - way.Place;
            var along = Vector3.Dot(away, way.ToCamera);
            if (along is > 0 and < LongestWay && (away - way.ToCamera * along).Length() < radius + AnimalRadius)
                return Opacity;
        }

        return 1;
    }

    private void Refresh()
    {
        var frame = Runtime.Current.Time.FrameCount;
        if (_frame == frame)
            return;

        _frame = frame;
        _ways.Clear();
        var own = FoliageWalkers.All.Find(static walker => walker.IsOwn);
        var camera = Camera.Main;
        if (!own.Exists() || !camera.Exists())
            return;

        var (place, eye) = (own.Transform.Position, camera.Transform.Position);
        _middle = place;
        foreach (var walker in FoliageWalkers.All)
        {
            var animal = walker.Transform.Position;
            if (Vector2.Distance(animal.ToVector2(), place.ToVector2()) > Reach)
                continue;

            animal.Y += 0.7f;
            Clear(animal, eye);
        }

        foreach (var drop in Drops.Useful)
        {
            if (Vector3.DistanceSquared(drop.Transform.Position, place) < ReachOfDrops * ReachOfDrops)
                Clear(drop.Transform.Position, eye, isThing: true);
        }

        for (var i = 1; i <= PlacesOnWay && Destination is { } destination; i++)
            Clear(Vector3.Lerp(place, destination, i / (float)PlacesOnWay), eye);
    }

    private void Clear(Vector3 place, Vector3 eye, bool isThing = false) => _ways.Add((place, Vector3.Normalize(eye - place), isThing));
}
