using System.Numerics;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Bots;

/// <summary>Draws a bot to opponents whom nobody fights, and else to the places where legendary guards come, as long as one is to be expected.</summary>
[Reusable]
public sealed partial class BotExpedition(PlayerBotController bot)
{
    /// <summary>Of two places that are about as far away, bots do not all take the same.</summary>
    private const int Whims = 15;

    private const float Arrival = 3;
    private const float Tolerance = 1;

    /// <summary>Somebody may go so far before it is worth another look for the way.</summary>
    private const float FarFromThere = 6;

    private BotMemory Memory => bot.Memory;

    /// <summary>Chooses another place once the bot has been to the last one, or somebody has nobody to fight.</summary>
    public void Scan()
    {
        if (bot.Player is { IsGuard: true } or { IsChild: true })
            return;

        var player = bot.Sight.FindForgottenPlayer();
        Memory.IsWantedElsewhere = player != null;
        if ((player ?? (bot.Safety.NeedsWeapons ? null : bot.Sight.FindLonelyOne())) is { } opponent)
            Memory.DesiredLocation = IsNear(opponent, FarFromThere) ? Memory.DesiredLocation : opponent;
        else if (!bot.Referee.GuardManager.IsLegendaryExpected)
            Memory.DesiredLocation = null;
        else if (Memory.DesiredLocation == null || IsNear(bot.Transform.Position, Arrival))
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

    /// <summary>Whether the bot is on its way to about there.</summary>
    private bool IsNear(Vector3 place, float distance) =>
        Memory.DesiredLocation is { } goal && Vector3.DistanceSquared(goal, place) < distance * distance;

    private Vector3? ChoosePlace()
    {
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
