using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Leads a bot around obstacles that the navigation mesh does not contain, such as crates, barrels and what animals build.</summary>
[Reusable]
public sealed partial class BotDetour(PlayerBotController bot)
{
    [Dependency] private static partial NavigationSystem Navigation { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    /// <summary>Number of steps after which the bot compares its way with its speed.</summary>
    private const int StepsToCompare = 16;

    /// <summary>Share of its speed below which the bot does not get on. It still slides along obstacles at an angle of up to 60 degrees.</summary>
    private const float LeastShareOfSpeed = 0.25f;

    private const int ShortestDetour = 20;
    private const int LongestDetour = 45;
    private const int MostInARow = 2;

    /// <summary>Ticks after a detour within which the next one goes on to the same side, until the bot is past the obstacle.</summary>
    private const int TicksOnOneSide = 2 * GameConstants.TicksPerSecond;

    private const float AnimalRadius = 0.45f;
    private const float StepToTest = 0.5f;
    private const int StepsToTest = 4;

    private Vector2 _direction;
    private int _until;
    private int _side = 1;
    private int _inARow;
    private Vector3 _lastPlace;
    private Vector2 _lastAhead;
    private int _lastTick;
    private int _steps;
    private float _way;

    /// <summary>Angles in degrees between the way ahead and a detour, the shortest way around first.</summary>
    private static ReadOnlySpan<int> Angles => [60, 75, 90, 105, 120, 135, 150, 165, 180];

    /// <summary>Returns the direction of the present detour; null while the bot can follow its path. A detour ends early before water and fire.</summary>
    public Vector2? Follow()
    {
        if (GameCore.Tick < _until && IsWorse(bot.Transform.Position + StepToTest * _direction.ToVector3(), bot.Transform.Position))
            _until = GameCore.Tick;

        return GameCore.Tick < _until ? _direction : null;
    }

    /// <summary>Notes a step, and begins a detour if the last steps have hardly moved the bot. Returns true then.</summary>
    public bool Begin(Vector2 ahead)
    {
        if (!IsStuck(ahead))
            return false;

        if (GameCore.Tick > _until + TicksOnOneSide)
            (_inARow, _side) = (0, GameCore.GameRandom.Next(2) == 0 ? 1 : -1);

        // Each further detour is longer, to get out of a nook.
        _inARow = Math.Min(_inARow + 1, MostInARow);
        _direction = Choose(ahead);
        _until = GameCore.Tick + _inARow * GameCore.GameRandom.Range(ShortestDetour, LongestDetour);
        return true;
    }

    /// <summary>Only the way in the intended directions counts: not its end, because bots dodge in a fight, and not how obstacles push them back.</summary>
    private bool IsStuck(Vector2 ahead)
    {
        var (place, tick) = (bot.Transform.Position, GameCore.Tick);
        var moved = Vector2.Dot((place - _lastPlace).ToVector2(), _lastAhead);
        var isFirst = tick != _lastTick + 1 || !bot.Movement.Exists() || bot.Movement.IsLocked;
        (_lastPlace, _lastAhead, _lastTick) = (place, ahead, tick);
        (_steps, _way) = isFirst ? (0, 0) : (_steps + 1, _way + moved);
        if (_steps < StepsToCompare)
            return false;

        var isStuck = _way < LeastShareOfSpeed * bot.Movement!.Speed * _steps / GameConstants.TicksPerSecond;
        (_steps, _way) = (0, 0);
        return isStuck;
    }

    private Vector2 Choose(Vector2 ahead)
    {
        foreach (var angle in Angles)
        {
            for (var turn = 0; turn < 2; turn++, _side = -_side)
            {
                var way = Vector2.Transform(ahead, Matrix3x2.CreateRotation(float.DegreesToRadians(_side * angle)));
                if (IsFree(way))
                    return way;
            }
        }

        return GeometryUtils.RandomAngle(360, ahead, GameCore.GameRandom);
    }

    /// <summary>True if nothing stands in this direction, and the ground there is no worse than here.</summary>
    private bool IsFree(Vector2 way)
    {
        var place = bot.Transform.Position;
        for (var step = 1; step <= StepsToTest; step++)
        {
            var there = place + step * StepToTest * way.ToVector3();
            if (Physics.CheckSphere(there + new Vector3(0, AnimalRadius, 0), AnimalRadius, GameplayHelper.ObstacleHitMask, TriggerQuery.Ignore) || IsWorse(there, place))
                return false;
        }

        return !Navigation.Mesh.Raycast(place, place + StepsToTest * StepToTest * way.ToVector3(), out _);
    }

    private bool IsWorse(Vector3 there, Vector3 here) =>
        (BotRoute.IsWater(there) && !BotRoute.IsWater(here))
        || (!bot.IsOnSafeArea(there) && bot.IsOnSafeArea(here))
        || (!BotSafety.IsInsideZone(there) && BotSafety.IsInsideZone(here));
}
