using System.Numerics;

namespace Game.Match.WorldHud;

/// <summary>
/// Keeps the health bars and names above a crowd legible. The player's own health bar stays in its place. Others move above or below it and
/// each other, in the order of their animals and no farther than necessary. Names are shown where this leaves room.
/// </summary>
public sealed class PlateLayout
{
    private const float Gap = 4;

    /// <summary>Horizontal distance between two health bars from which on they make room for each other gradually.</summary>
    private const float ApproachDistance = 40;

    /// <summary>
    /// The share of the distance between two plates by which one animal must pass the other before the plates change sides. Animals that run
    /// side by side would swap them all the time otherwise.
    /// </summary>
    private const float SideChangeShare = 0.35f;

    /// <summary>Greatest offsets upwards and downwards at which players still recognise the animal of a plate. Beyond these it fades out.</summary>
    private const float MostUp = 120, MostDown = 80, DistanceToFade = 30;

    /// <summary>A visible name counts as nearer by this factor, so that another player has to come much closer to replace it.</summary>
    private const float ShownNameDistanceFactor = 0.7f;

    private static readonly Comparison<Plate> LowestFirst = static (one, other) =>
        (Height(one), !one.IsOwn, one.Health.X).CompareTo((Height(other), !other.IsOwn, other.Health.X));

    private static readonly Comparison<Plate> MostImportantFirst = static (one, other) =>
        (one.Rank, one.Health.X).CompareTo((other.Rank, other.Health.X));

    /// <param name="plates">The plates to arrange. Their order changes.</param>
    /// <param name="text">The area of a text at the player's feet; empty for none.</param>
    /// <param name="seconds">Seconds since the last call.</param>
    public void Arrange(List<Plate> plates, Rect text, float seconds)
    {
        plates.Sort(LowestFirst);
        MakeRoom(plates);
        var own = plates.Find(static plate => plate.IsOwn)?.Health.Center ?? default;
        foreach (var plate in plates)
        {
            plate.Glide(seconds);
            var distance = Vector2.Distance(plate.Health.Center, own) * (plate.NameOpacity > 0 ? ShownNameDistanceFactor : 1);
            plate.IsLeftOfOwn = plate.Health.Center.X < own.X;
            plate.Rank = plate.IsOwn ? -1 : plate.IsMinor ? float.MaxValue : distance;
        }

        plates.Sort(MostImportantFirst);
        for (var i = 0; i < plates.Count; i++)
            plates[i].HealthOpacity = plates[i].IsMinor ? FindClearness(plates, i) : FindNearness(plates[i]);

        for (var i = 0; i < plates.Count; i++)
            plates[i].ShowName(IsNameFree(plates, i, text), seconds);
    }

    private static float Height(Plate plate) => plate.Health.Y + SideChangeShare * Math.Clamp(plate.Room, -MostDown, MostUp);

    /// <summary>
    /// Plates below the player's own are stacked upwards until they reach it, and then push each other down. Those above it are stacked on all
    /// the others.
    /// </summary>
    private static void MakeRoom(List<Plate> plates)
    {
        var own = plates.FindIndex(static plate => plate.IsOwn);
        for (var i = 0; i < own; i++)
            plates[i].Room = Rise(plates, i);

        if (own >= 0)
            plates[own].Room = 0;

        for (var i = own - 1; i >= 0; i--)
            plates[i].Room = Sink(plates, i, own);

        for (var i = own + 1; i < plates.Count; i++)
            plates[i].Room = Rise(plates, i);
    }

    private static float Rise(List<Plate> plates, int index)
    {
        var (plate, room) = (plates[index], 0f);
        for (var i = 0; i < index && !plate.IsMinor; i++)
            room = MathF.Max(room, FindCloseness(plate, plates[i]) * (plates[i].Health.Max.Y + plates[i].Room + Gap - plate.Health.Y));

        return room;
    }

    private static float Sink(List<Plate> plates, int index, int own)
    {
        var plate = plates[index];
        var (top, way) = (plate.Health.Max.Y + plate.Room, 0f);
        for (var i = index + 1; i <= own && !plate.IsMinor; i++)
            way = MathF.Max(way, FindCloseness(plate, plates[i]) * (top - plates[i].Health.Y - plates[i].Room + Gap));

        return plate.Room - way;
    }

    /// <summary>How much two plates are in each other's way: 1 for an overlap, 0 with enough distance between them.</summary>
    private static float FindCloseness(Plate one, Plate other)
    {
        var between = MathF.Abs(one.Health.Center.X - other.Health.Center.X) - (one.Health.Width + other.Health.Width) / 2;
        return other.IsMinor ? 0 : 1 - Math.Clamp(between / ApproachDistance, 0, 1);
    }

    private static float FindNearness(Plate plate) =>
        1 - Math.Clamp((plate.Lift > 0 ? plate.Lift - MostUp : -plate.Lift - MostDown) / DistanceToFade, 0, 1);

    /// <summary>
    /// The visibility of a plate that makes no room itself, where others cover it. Other plates would flicker while they glide past.
    /// </summary>
    private static float FindClearness(List<Plate> plates, int index)
    {
        var (health, depth) = (plates[index].LiftedHealth, 0f);
        for (var i = 0; i < index; i++)
        {
            if (plates[i].HealthOpacity > 0)
                depth = MathF.Max(depth, FindDepth(health, plates[i].LiftedHealth));
        }

        return 1 - Math.Clamp(2 * depth / health.Height, 0, 1);
    }

    private static bool IsNameFree(List<Plate> plates, int index, Rect text)
    {
        var plate = plates[index];
        var name = plate.NameOpacity > 0 ? plate.LiftedName : plate.LiftedName.Expand(Gap);
        if (plate.NameSize == Vector2.Zero || plate.HealthOpacity < 0.5f || FindDepth(name, text) > 0)
            return false;

        for (var i = 0; i < plates.Count; i++)
        {
            if (i != index && ((plates[i].HealthOpacity > 0 && FindDepth(name, plates[i].LiftedHealth) > Gap)
                || (i < index && plates[i].NameOpacity > 0 && FindDepth(name, plates[i].LiftedName) > Gap)))
                return false;
        }

        return true;
    }

    private static float FindDepth(Rect one, Rect other)
    {
        var shared = Vector2.Min(one.Max, other.Max) - Vector2.Max(one.Min, other.Min);
        return MathF.Max(0, MathF.Min(shared.X, shared.Y));
    }
}
