using System.Numerics;
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Platform.Collections;

namespace Game.Match.Bots;

/// <summary>Tells a bot where the ground is safe: inside the closing zone and on nothing that burns.</summary>
[Reusable]
public sealed partial class BotSafety(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial Choice Places { get; }

    /// <summary>How far inside a careful bot stays.</summary>
    private const float CarefulBorder = 5;

    private const int EnoughWeapons = 2;
    private const float WayToFirstWeapons = 40;

    public bool NeedsWeapons => bot.Inventory.GetWeaponsCount() < EnoughWeapons;

    private static RedZoneHolder RedZone => Core.RedZoneHolder;

    private bool IsCareful =>
        bot.Health.CurrentHealthPercent < bot.BotProfile.AcceptedRedZoneLifeThreshold
        || (Core.CurrentRuleset.RedZoneData is var data && data.Exists() && RedZone.GetSafeRadius() <= data.Phase2Radius);

    public static bool IsBiomeSafe(Vector3 position) => Core.BiomeManager.IsBiomeSafe(position);

    /// <summary>As near to the edge of the zone as the bot dares; weak ones, and all in the end, dare less.</summary>
    public bool IsRedZoneSafe(Vector3 position)
    {
        var border = bot.BotProfile.AcceptedRedZoneInsideBorder;
        return IsInside(position, border < CarefulBorder && IsCareful ? CarefulBorder : border);
    }

    public static bool IsInsideZone(Vector3 position) => IsInside(position, 0);

    public static bool IsRedZoneExtraSafe(Vector3 position) => IsInside(position, CarefulBorder);

    /// <summary>One of the places where weapons may lie, a near one for who still needs some, or the middle of the zone.</summary>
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

    /// <summary>What a bot chooses from, one bot after the other.</summary>
    private sealed class Choice
    {
        public List<Vector3> Safe { get; } = [];
    }
}
