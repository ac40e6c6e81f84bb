using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using Game.Match.Drops;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>The ways from the camera to the player's own animal, to all others that he sees and to what he could take, which nothing large may block.</summary>
internal sealed partial class SightLine
{
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }
    [Dependency] private partial DroppableTitles Drops { get; }

    /// <summary>How much of what stands in the way can still be seen. Near the camera it covers half of the picture, and a denser pattern would hide a fight.</summary>
    public const float Opacity = 0.1f;

    private const float AnimalRadius = 0.3f;

    /// <summary>Whoever is farther away from the player's own animal is out of the picture.</summary>
    private const float Reach = 15;

    /// <summary>So near to the player, things show under trees: farther away, half a wood would be gone.</summary>
    private const float ReachOfDrops = 6;

    /// <summary>Nothing that can be seen through is so large that it hides somebody from farther away.</summary>
    private const float LongestWay = 12;

    /// <summary>So many places on the player's way have to be seen.</summary>
    private const int PlacesOnWay = 3;

    private readonly List<(Vector3 Place, Vector3 ToCamera, bool IsThing)> _ways = [];
    private Vector3 _middle;
    private int _frame = -1;

    /// <summary>Where the player has to go at once, as long as arrows on the ground lead him there.</summary>
    public Vector3? Destination { get; set; }

    /// <summary>The opacity that something round should have.</summary>
    /// <param name="isRoof">It keeps secret what lies under it.</param>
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
