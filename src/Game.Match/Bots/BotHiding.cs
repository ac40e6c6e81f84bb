using System.Numerics;
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Protos;

namespace Game.Match.Bots;

/// <summary>Keeps a bot in a bush while it is badly hurt and has nothing to heal with.</summary>
[Reusable]
public sealed partial class BotHiding(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }

    private const float FarthestBush = 14;
    private const float Inside = 1;

    /// <summary>From the edge of a bush to where nothing looks out of it.</summary>
    private const float Deep = 1.5f;

    /// <summary>Whoever comes so near has seen the bot anyway.</summary>
    private const float Discovered = 4;

    /// <summary>A bot makes up its mind more often than that.</summary>
    private const int TicksOfMind = 5;

    private const int LongestStay = 12 * GameConstants.TicksPerSecond;
    private const int TicksInTheOpen = 20 * GameConstants.TicksPerSecond;
    private const int TicksOfFright = 6 * GameConstants.TicksPerSecond;

    private Vector3? _bush;
    private int _begun;
    private int _notBefore;
    private int _lastWanted;

    /// <summary>The bot sits in its bush and keeps still, unless something else has become more important.</summary>
    public bool IsHidden => _bush is { } bush && GameCore.Tick - _lastWanted < TicksOfMind && Vector3.DistanceSquared(bush, bot.Transform.Position) < Inside * Inside;

    /// <summary>A shot would tell where the bot is.</summary>
    public bool HoldsFire =>
        IsHidden && bot.Memory.Target is var target && target.Exists()
        && Vector3.DistanceSquared(target.Transform.Position, bot.Transform.Position) > Discovered * Discovered;

    /// <summary>True as long as the bot is better off in a bush than anywhere else.</summary>
    public bool IsWanted()
    {
        if (bot.Strategy == BotStrategy.Onboarding || bot.Health.CurrentHealthPercent >= bot.BotProfile.LowLifeThreshold || bot.Supplies.HasPotion || GameCore.Tick < _notBefore)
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

    /// <summary>Somebody has found the bot.</summary>
    public void GiveUp()
    {
        if (IsHidden)
            (_bush, _notBefore) = (null, GameCore.Tick + TicksOfFright);
    }

    private Vector3? FindBush()
    {
        if (bot.Sight.FindBush(FarthestBush) is not { } edge)
            return null;

        var inside = edge + (edge - bot.Transform.Position).ToDirection() * Deep;
        return Core.BiomeManager.GetBiome(inside).Type.IsBush() ? inside : edge;
    }
}
