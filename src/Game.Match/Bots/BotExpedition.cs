using System.Numerics;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>
/// Sends a bot to opponents without a fight. If there are none, sends it to the spawn points of legendary guards while one is expected.
/// </summary>
[Reusable]
public sealed partial class BotExpedition(PlayerBotController bot)
{
    /// <summary>Number of random values that decide between places before the distance does, so that bots do not all go to the same one.</summary>
    private const int RandomPreferences = 15;

    private const float ArrivalDistance = 3;
    private const float Tolerance = 1;

    /// <summary>Distance in world units that an opponent may move before the bot searches a new path.</summary>
    private const float OpponentMoveTolerance = 6;

    /// <summary>False at the destination, where the bot looks around instead of waiting.</summary>
    public bool IsUnderWay => Memory.IsOnExpedition && !IsNear(bot.Transform.Position, ArrivalDistance);

    private BotMemory Memory => bot.Memory;

    /// <summary>Selects the next destination: an opponent without a fight, or the next spawn point once the bot has reached the last one.</summary>
    public void Scan()
    {
        if (bot.Player is { IsGuard: true } or { IsChild: true })
            return;

        var player = bot.Sight.FindForgottenPlayer();
        Memory.IsWantedElsewhere = player != null;
        if ((player ?? (bot.Safety.NeedsWeapons ? null : bot.Sight.FindLonelyOne())) is { } opponent)
            Memory.DesiredLocation = IsNear(opponent, OpponentMoveTolerance) ? Memory.DesiredLocation : opponent;
        else if (!bot.Referee.GuardManager.IsLegendaryExpected)
            Memory.DesiredLocation = null;
        else if (Memory.DesiredLocation == null || IsNear(bot.Transform.Position, ArrivalDistance))
            Memory.DesiredLocation = ChoosePlace();
    }

    /// <summary>Goes to the destination. Gives it up if it is outside of the zone or the path is dangerous.</summary>
    public void Go()
    {
        var place = Memory.DesiredLocation!.Value;
        if (!bot.Safety.IsRedZoneSafe(place) || (!bot.Path.IsSameTarget(place) && !bot.Path.HasSafePath(place)))
            Memory.DesiredLocation = null;
        else if (IsUnderWay)
            bot.Path.SetTarget(place, Tolerance);
    }

    /// <summary>True if the present destination is close to this place.</summary>
    private bool IsNear(Vector3 place, float distance) =>
        Memory.DesiredLocation is { } goal && Vector3.DistanceSquared(goal, place) < distance * distance;

    private Vector3? ChoosePlace()
    {
        (Vector3 Position, float Radius)? best = null;
        var (bestWhim, bestDistance) = (RandomPreferences, 0f);
        var places = bot.Referee.GuardManager.LegendarySpawnPoints;
        for (var i = 0; i < places.Count; i++)
        {
            var whim = Runtime.Current.Random.Next(RandomPreferences);
            var distance = Vector3.Distance(places[i].Position, bot.Transform.Position) - places[i].Radius;
            if (bot.Safety.IsRedZoneSafe(places[i].Position) && (whim < bestWhim || (whim == bestWhim && distance < bestDistance)))
                (best, bestWhim, bestDistance) = (places[i], whim, distance);
        }

        return best is var (position, radius) ? PhysicsHelper.GetRandomPointInPlane(position, radius, GameCore.GameRandom) : null;
    }
}
