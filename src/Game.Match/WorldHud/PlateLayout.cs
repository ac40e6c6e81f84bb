using System.Numerics;

namespace Game.Match.WorldHud;

/// <summary>
/// Keeps the healths and names above a crowd legible. The player's own health stays where it is. Others stand above or below it and each other as their animals do,
/// and go no further than they must. Names show where that leaves room.
/// </summary>
public sealed class PlateLayout
{
    private const float Gap = 4;

    /// <summary>Whose health comes this near beside another makes room little by little, and not at once when they touch.</summary>
    private const float Approach = 40;

    /// <summary>Who runs beside another is now in front of him, now behind him: they change sides only when one is past the other by this part of the room between them.</summary>
    private const float Calm = 0.35f;

    /// <summary>From further away nobody finds the animal.</summary>
    private const float MostUp = 120, MostDown = 80, WayToFade = 30;

    /// <summary>Whose name is read keeps it until somebody is that much nearer to the player.</summary>
    private const float Nearer = 0.7f;

    private static readonly Comparison<Plate> LowestFirst = static (one, other) =>
        (Height(one), !one.IsOwn, one.Health.X).CompareTo((Height(other), !other.IsOwn, other.Health.X));

    private static readonly Comparison<Plate> MostImportantFirst = static (one, other) =>
        (one.Rank, one.Health.X).CompareTo((other.Rank, other.Health.X));

    /// <param name="plates">What there is to read. Their order changes.</param>
    /// <param name="text">What the player reads at his feet, if anything.</param>
    /// <param name="seconds">Since the last time.</param>
    public void Arrange(List<Plate> plates, Rect text, float seconds)
    {
        plates.Sort(LowestFirst);
        MakeRoom(plates);
        var own = plates.Find(static plate => plate.IsOwn)?.Health.Center ?? default;
        foreach (var plate in plates)
        {
            plate.Glide(seconds);
            var distance = Vector2.Distance(plate.Health.Center, own) * (plate.NameOpacity > 0 ? Nearer : 1);
            plate.IsLeftOfOwn = plate.Health.Center.X < own.X;
            plate.Rank = plate.IsOwn ? -1 : plate.IsMinor ? float.MaxValue : distance;
        }

        plates.Sort(MostImportantFirst);
        for (var i = 0; i < plates.Count; i++)
            plates[i].HealthOpacity = plates[i].IsMinor ? FindClearness(plates, i) : FindNearness(plates[i]);

        for (var i = 0; i < plates.Count; i++)
            plates[i].ShowName(IsNameFree(plates, i, text), seconds);
    }

    private static float Height(Plate plate) => plate.Health.Y + Calm * Math.Clamp(plate.Room, -MostDown, MostUp);

    /// <summary>Those under the player's health pile up until they reach it, and then press each other down; those above it pile up on all the others.</summary>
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

    /// <summary>1 for those who stand in each other's way, 0 for those with enough room between them.</summary>
    private static float FindCloseness(Plate one, Plate other)
    {
        var between = MathF.Abs(one.Health.Center.X - other.Health.Center.X) - (one.Health.Width + other.Health.Width) / 2;
        return other.IsMinor ? 0 : 1 - Math.Clamp(between / Approach, 0, 1);
    }

    private static float FindNearness(Plate plate) =>
        1 - Math.Clamp((plate.Lift > 0 ? plate.Lift - MostUp : -plate.Lift - MostDown) / WayToFade, 0, 1);

    /// <summary>Only what makes no room itself is hidden by others. Whoever glides past them would blink.</summary>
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
