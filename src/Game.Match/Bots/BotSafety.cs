using System.Numerics;
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Platform.Collections;

namespace Game.Match.Bots;

/// <summary>Tells a bot which places are safe: inside the closing zone, and not on burning ground.</summary>
[Reusable]
public sealed partial class BotSafety(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial Choice Places { get; }

    /// <summary>Distance from the zone's edge that a careful bot keeps, in world units.</summary>
    private const float CarefulBorder = 5;

    private const int EnoughWeapons = 2;
    private const float WayToFirstWeapons = 40;

    public bool NeedsWeapons => bot.Inventory.GetWeaponsCount() < EnoughWeapons;

    private static RedZoneHolder RedZone => Core.RedZoneHolder;

    private bool IsCareful =>
        bot.Health.CurrentHealthPercent < bot.BotProfile.AcceptedRedZoneLifeThreshold
        || (Core.CurrentRuleset.RedZoneData is var data && data.Exists() && RedZone.GetSafeRadius() <= data.Phase2Radius);

    public static bool IsBiomeSafe(Vector3 position) => Core.BiomeManager.IsBiomeSafe(position);

    /// <summary>
    /// True if a place is far enough inside the zone for this bot. Weak bots
    /// keep a larger distance, and so do all bots when the zone is small.
    /// </summary>
    public bool IsRedZoneSafe(Vector3 position)
    {
        var border = bot.BotProfile.AcceptedRedZoneInsideBorder;
        return IsInside(position, border < CarefulBorder && IsCareful ? CarefulBorder : border);
    }

    public static bool IsInsideZone(Vector3 position) => IsInside(position, 0);

    /// <summary>
    /// True if a place is far inside the zone. In the last ring its middle is enough: no place would be
    /// safe otherwise, and bots would change their destination at every decision and run out into the fire.
    /// </summary>
    public static bool IsRedZoneExtraSafe(Vector3 position) => IsInside(position, MathF.Min(CarefulBorder, RedZone.GetSafeRadius() / 2));

    /// <summary>
    /// Returns a random place where weapons may lie, a close one for a bot
    /// that needs weapons. If there is none, returns the centre of the zone.
    /// </summary>
    public Vector3 GetPossibleSafeTarget() =>
        FindPlaces(NeedsWeapons ? WayToFirstWeapons : float.PositiveInfinity) || FindPlaces(float.PositiveInfinity)
            ? Places.Safe.Random(GameCore.GameRandom)
            : RedZone.GetSafePosition();

    private bool FindPlaces(float distance)
    {
        var safe = Places.Safe;
        safe.Clear();
        var places = bot.PossibleDroppablePositions;
        for (var i = 0; i < places.Count; i++)
        {
            if (Vector3.DistanceSquared(places[i], bot.Transform.Position) < distance * distance && bot.IsOnSafeArea(places[i]))
                safe.Add(places[i]);
        }

        return safe.Count > 0;
    }

    private static bool IsInside(Vector3 position, float border)
    {
        var radius = MathF.Max(RedZone.GetSafeRadius() - border, 0);
        return Vector3.DistanceSquared(position, RedZone.GetSafePosition()) < radius * radius;
    }

    /// <summary>Buffer for the possible places, shared by all bots because they decide one after the other.</summary>
    private sealed class Choice
    {
        public List<Vector3> Safe { get; } = [];
    }
}
