using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Keeps a bot on its feet while it waits for a thing to be picked up: nobody's thumb rests, least of all under fire.</summary>
[Reusable]
public sealed partial class BotPacing(PlayerBotController bot)
{
    /// <summary>Whoever is this near picks the thing up.</summary>
    public const float Ring = 1.2f;

    /// <summary>Still well on top of the thing.</summary>
    private const float Reach = 0.9f;

    private const float Arrival = 0.25f;
    private const int ShortestDodge = 7;
    private const int LongestDodge = 14;
    private const float AngleOfDodge = 100;
    private const int ShortestStay = 5;
    private const int LongestStay = 12;

    private Vector2 _spot;
    private int _nextTick;

    /// <summary>Takes the tick's step around the thing.</summary>
    public void Step(Vector3 thing)
    {
        if (GameCore.Tick >= _nextTick)
            ChooseSpot(thing);

        var way = thing.ToVector2() + _spot - bot.Transform.Position.ToVector2();
        if (way.Length() > Arrival)
            bot.Route.Step(Vector2.Normalize(way));
    }

    private void ChooseSpot(Vector3 thing)
    {
        var random = GameCore.GameRandom;
        if (bot.Memory.Target is var target && target.Exists())
        {
            // To and fro across the line of fire, but not so evenly that somebody can take aim.
            var side = Vector2.Normalize((target.Transform.Position - thing).ToVector2() + new Vector2(0.001f, 0));
            side = new Vector2(-side.Y, side.X) * Reach;
            _spot = GeometryUtils.RandomAngle(AngleOfDodge, Vector2.Dot(side, _spot) > 0 ? -side : side, random);
            _nextTick = GameCore.Tick + random.Range(ShortestDodge, LongestDodge);
        }
        else
        {
            _spot = GeometryUtils.RandomAngle(360, new Vector2(Reach, 0), random);
            _nextTick = GameCore.Tick + random.Range(ShortestStay, LongestStay);
        }

        if (!BotSafety.IsBiomeSafe(thing + _spot.ToVector3()))
            _spot = Vector2.Zero;
    }
}
