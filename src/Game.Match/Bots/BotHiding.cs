using System.Numerics;
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Protos;

namespace Game.Match.Bots;

/// <summary>Hides a bot in a bush while it is badly hurt and has no med-kit.</summary>
[Reusable]
public sealed partial class BotHiding(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }

    private const float FarthestBush = 14;
    private const float ArrivalDistance = 1;

    /// <summary>Distance from the edge of a bush to a place where the bot is fully hidden, in world units.</summary>
    private const float HiddenDepth = 1.5f;

    /// <summary>Distance in world units within which an opponent has already seen the bot.</summary>
    private const float DiscoveredDistance = 4;

    /// <summary>Distance in world units within which an opponent sees the bot go into a bush.</summary>
    private const float WatchedDistance = 6;

    /// <summary>Ticks after which the last decision to hide is outdated, more than the interval between two decisions of a bot.</summary>
    private const int DecisionTimeoutTicks = 5;

    private const int LongestStay = 12 * GameConstants.TicksPerSecond;
    private const int TicksInTheOpen = 20 * GameConstants.TicksPerSecond;
    private const int TicksOfFright = 6 * GameConstants.TicksPerSecond;

    private Vector3? _bush;
    private int _begun;
    private int _notBefore;
    private int _lastWanted;

    /// <summary>True while the bot sits still in its bush, unless another task has become more important.</summary>
    public bool IsHidden => _bush is { } bush && GameCore.Tick - _lastWanted < DecisionTimeoutTicks && Vector3.DistanceSquared(bush, bot.Transform.Position) < ArrivalDistance * ArrivalDistance;

    /// <summary>True while a shot would only reveal the bot.</summary>
    public bool HoldsFire =>
        IsHidden && bot.Memory.Target is var target && target.Exists()
        && Vector3.DistanceSquared(target.Transform.Position, bot.Transform.Position) > DiscoveredDistance * DiscoveredDistance;

    /// <summary>True while hiding is the best choice for the bot.</summary>
    public bool IsWanted()
    {
        if (bot.Strategy == BotStrategy.Onboarding || bot.Health.CurrentHealthPercent >= bot.BotProfile.LowLifeThreshold || bot.Supplies.HasPotion || GameCore.Tick < _notBefore
            || (!IsHidden && bot.Sight.HasOpponentWithin(WatchedDistance)))
        {
            _bush = null;
            return false;
        }

        if (_bush == null)
        {
            _bush = FindBush();
            _begun = GameCore.Tick;
        }

        if (_bush is { } bush && bot.IsOnSafeArea(bush) && GameCore.Tick - _begun < LongestStay)
        {
            _lastWanted = GameCore.Tick;
            return true;
        }

        (_bush, _notBefore) = (null, GameCore.Tick + TicksInTheOpen);
        return false;
    }

    public void Go() => bot.Route.GoTo(_bush!.Value);

    /// <summary>Leaves the bush, because an opponent has found the bot.</summary>
    public void GiveUp()
    {
        if (IsHidden)
            (_bush, _notBefore) = (null, GameCore.Tick + TicksOfFright);
    }

    /// <summary>Finds a place in the nearest bush; none if the bot cannot get there. It would stand in the open and wait otherwise.</summary>
    private Vector3? FindBush()
    {
        if (bot.Sight.FindBush(FarthestBush) is not { } edge)
            return null;

        var inside = edge + (edge - bot.Transform.Position).ToDirection() * HiddenDepth;
        return Core.BiomeManager.GetBiome(inside).Type.IsBush() && bot.Path.HasSafePath(inside) ? inside
            : bot.Path.HasSafePath(edge) ? edge
            : null;
    }
}
