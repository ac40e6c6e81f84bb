using System.Numerics;
using Engine.Network;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Tests.Movement;

/// <summary>Players run about, turn and slide along walls. Their clients' positions are compared with the server's.</summary>
internal sealed class PlayedMatch : IDisposable
{
    private const int TicksKept = 64;

    /// <summary>The ticks in which clients measure their latency, before the comparison begins.</summary>
    private const int TicksToSettle = 100;

    private readonly RandomSource _random = new(5);
    private readonly int _framesPerTick;
    private readonly Vector3[,] _served;
    private readonly Vector3[,] _shown;
    private readonly Vector3[,] _own;

    public PlayedMatch(int players, NetworkConditions conditions, int framesPerTick = 1)
    {
        _framesPerTick = framesPerTick;
        Match = new MovementMatch(players, conditions);
        _served = new Vector3[players, TicksKept];
        _own = new Vector3[players, TicksKept];
        _shown = new Vector3[players, players];
        Run(TicksToSettle);
    }

    public MovementMatch Match { get; }

    /// <summary>The number of ticks that players ran on their own clients.</summary>
    public int OwnTicks { get; private set; }

    /// <summary>How often the server had to correct the position of a player on the player's own client.</summary>
    public int Corrections => Match.World.Clients.Select((side, player) => side.Find(Match.Characters[player]).CorrectionCount).Sum();

    /// <summary>How often a client showed another player.</summary>
    public int Sights { get; private set; }

    /// <summary>How often a running player who was shown stood still, or jumped to another place.</summary>
    public int Stumbles { get; private set; }

    /// <summary>The largest distance between a player as shown and the server's position at the same tick, in world units.</summary>
    public float FarthestOff { get; private set; }

    public void Play(int ticks)
    {
        for (; ticks > 0; ticks--)
        {
            Run(1);
            for (var viewer = 0; viewer < Match.World.Clients.Count; viewer++)
                Look(viewer);
        }
    }

    public void Dispose() => Match.Dispose();

    private void Run(int ticks)
    {
        for (; ticks > 0; ticks--)
        {
            for (var player = 0; player < Match.Characters.Count; player++)
                Steer(player);

            for (var frame = 0; frame < _framesPerTick; frame++)
                Match.World.Frame(MatchWorld.SecondsPerTick / _framesPerTick);

            for (var player = 0; player < Match.Characters.Count; player++)
            {
                _served[player, Match.World.Server.Tick % TicksKept] = Match.Characters[player].Transform.Position;
                var side = Match.World.Clients[player];
                _own[player, side.Tick % TicksKept] = side.Find(Match.Characters[player]).Transform.Position;
            }
        }
    }

    private void Steer(int player)
    {
        if (_random.Next(12) != 0)
            return;

        var (sin, cos) = MathF.SinCos(_random.Next(360) * (MathF.PI / 180));
        Match.Steer(player, _random.Next(8) == 0 ? null : new Vector2(cos, sin));
    }

    private void Look(int viewer)
    {
        var side = Match.World.Clients[viewer];
        OwnTicks++;
        for (var player = 0; player < Match.Characters.Count; player++)
        {
            if (player == viewer)
                continue;

            var character = side.Find(Match.Characters[player]);
            var position = character.Transform.Position;
            var tick = character.GetComponent<MovementEntityInterpolationController>()!.ShownTick;
            FarthestOff = MathF.Max(FarthestOff, Vector3.Distance(position, _served[player, tick % TicksKept]));

            var due = side.Tick - side.Core.GameLoop.Lerp;
            var way = Vector3.Distance(_own[player, due % TicksKept], _own[player, (due - 1) % TicksKept]);
            var seen = Vector3.Distance(position, _shown[viewer, player]);
            Sights++;
            if (MathF.Abs(seen - way) > 0.15f)
                Stumbles++;

            _shown[viewer, player] = position;
        }
    }
}
