using System.Numerics;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>Draws a bot to the places where legendary guards come, as long as one is to be expected.</summary>
[Reusable]
public sealed partial class BotExpedition(PlayerBotController bot)
{
    /// <summary>Of two places that are about as far away, bots do not all take the same.</summary>
    private const int Whims = 15;

    private const float Arrival = 3;
    private const float Tolerance = 1;

    private BotMemory Memory => bot.Memory;

    /// <summary>Chooses another place once the bot has been to the last one.</summary>
    public void Scan()
    {
        if (!bot.Referee.GuardManager.IsLegendaryExpected)
            Memory.DesiredLocation = null;
        else if (Memory.DesiredLocation is not { } place || Vector3.DistanceSquared(place, bot.Transform.Position) < Arrival * Arrival)
            Memory.DesiredLocation = ChoosePlace();
    }

    /// <summary>Goes there, unless the zone has closed over it or the way is dangerous.</summary>
    public void Go()
    {
        var place = Memory.DesiredLocation!.Value;
        if (!bot.Safety.IsRedZoneSafe(place) || (!bot.Path.IsSameTarget(place) && !bot.Path.HasSafePath(place)))
            Memory.DesiredLocation = null;
        else
            bot.Path.SetTarget(place, Tolerance);
    }

    private Vector3? ChoosePlace()
    {
        if (bot.Player is { IsGuard: true } or { IsChild: true })
            return null;

        (Vector3 Position, float Radius)? best = null;
        var (bestWhim, bestDistance) = (Whims, 0f);
        var places = bot.Referee.GuardManager.LegendarySpawnPoints;
        for (var i = 0; i < places.Count; i++)
        {
            var whim = Runtime.Current.Random.Next(Whims);
            var distance = Vector3.Distance(places[i].Position, bot.Transform.Position) - places[i].Radius;
            if (bot.Safety.IsRedZoneSafe(places[i].Position) && (whim < bestWhim || (whim == bestWhim && distance < bestDistance)))
                (best, bestWhim, bestDistance) = (places[i], whim, distance);
        }

        return best is var (position, radius) ? PhysicsHelper.GetRandomPointInPlane(position, radius, GameCore.GameRandom) : null;
    }
}
