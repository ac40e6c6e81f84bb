using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Keeps a bot moving while it waits to pick up an item, as a player would, especially under fire.</summary>
[Reusable]
public sealed partial class BotPacing(PlayerBotController bot)
{
    /// <summary>Distance within which an item is picked up, in world units.</summary>
    public const float PickupRadius = 1.2f;

    /// <summary>Distance from the item that the bot keeps, well within the pick-up range.</summary>
    private const float DistanceFromItem = 0.9f;

    private const float Arrival = 0.25f;

    /// <summary>Distance in world units within which a target can shoot at the bot.</summary>
    internal const float DangerDistance = 15;

    /// <summary>Seconds after a hit for which the bot keeps moving, even if it does not fight the attacker.</summary>
    private const float SecondsOfFright = 2;

    private const int ShortestDodge = 7;
    private const int LongestDodge = 14;
    private const float AngleOfDodge = 100;
    private const int ShortestStay = 15;
    private const int LongestStay = 40;

    private Vector2 _spot;
    private int _nextTick;
    private bool _isCalm;

    private bool IsUnderFire => bot.Special.IsTargetWithin(DangerDistance) || bot.Sight.GetSecondsUnhurt(bot.SceneObject) < SecondsOfFright;

    /// <summary>Moves one step around the item.</summary>
    public void Step(Vector3 thing)
    {
        if (GameCore.Tick >= _nextTick || (_isCalm && IsUnderFire))
            ChooseSpot(thing);

        var way = thing.ToVector2() + _spot - bot.Transform.Position.ToVector2();
        if (way.Length() > Arrival)
            bot.Route.Step(Vector2.Normalize(way));
    }

    private void ChooseSpot(Vector3 thing)
    {
        var random = GameCore.GameRandom;
        _isCalm = !IsUnderFire;
        if (bot.Special.IsTargetWithin(DangerDistance))
        {
            // Moves to and fro across the line of fire, with random angles so that opponents cannot predict it.
            var side = Vector2.Normalize((bot.Memory.Target!.Transform.Position - thing).ToVector2() + new Vector2(0.001f, 0));
            side = new Vector2(-side.Y, side.X) * DistanceFromItem;
            _spot = GeometryUtils.RandomAngle(AngleOfDodge, Vector2.Dot(side, _spot) > 0 ? -side : side, random);
            _nextTick = GameCore.Tick + random.Range(ShortestDodge, LongestDodge);
        }
        else
        {
            _spot = GeometryUtils.RandomAngle(360, new Vector2(DistanceFromItem, 0), random);
            _nextTick = GameCore.Tick + (_isCalm ? random.Range(ShortestStay, LongestStay) : random.Range(ShortestDodge, LongestDodge));
        }

        if (!BotSafety.IsBiomeSafe(thing + _spot.ToVector3()))
            _spot = Vector2.Zero;
    }
}
