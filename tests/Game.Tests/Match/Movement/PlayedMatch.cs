/*
 * Drives a match with random steering and gathers how well each client's picture agrees with the
 * server. Play repeats one cycle: steer, advance, store the server's positions, then let each
 * client compare its own character and the others with them. The positions by tick lie in rings,
 * so a comparison works only for the last 64 ticks. The constructor runs 100 ticks before anything
 * is recorded.
 */
using System.Numerics;
using Engine;
using Engine.Network;
using Game.Match.Core;

namespace Game.Tests.Match.Movement;

/// <summary>Players who run about, turn and slide along walls, and what each of them sees.</summary>
internal sealed class PlayedMatch : IDisposable
{
    /// <summary>
    /// Size of the rings in ticks: tick 70 shares slot 6 with tick 6 and overwrites it.
    /// </summary>
    private const int Remembered = 64;

    private readonly MovementMatch _match;
    private readonly RandomSource _random = new(5);
    private readonly Vector2[] _directions;
    private readonly Vector3[][] _served;
    private readonly Vector3[][] _predicted;
    private readonly Vector3[][] _shown;
    private readonly int[] _comparedInputs;

    public PlayedMatch(int players, NetworkConditions conditions)
    {
        _match = new MovementMatch(players, conditions);
        _directions = new Vector2[players];
        _served = Table(players, Remembered);
        _predicted = Table(players, Remembered);
        _shown = Table(players, players);
        _comparedInputs = new int[players];
        _match.World.Ticks(100);
    }

    /// <summary>Ticks of owners that were compared with the server's.</summary>
    public int Compared { get; private set; }

    /// <summary>Those in which the owner's position was off by more than 0.03 units.</summary>
    public int Mispredicted { get; private set; }

    public bool Fine;
    /// <summary>
    /// Client i steers character i, so only corrections of a player's own character are summed.
    /// </summary>
    public int Corrections => _match.World.Clients.Select((side, i) => side.Find(_match.Characters[i]).CorrectionCount).Sum();
    public int Seen { get; private set; }
    public int Stalls { get; private set; }
    public float FarthestOff { get; private set; }
    public float LongestStep { get; private set; }
    public List<string> Notes { get; } = [];
    /// <summary>
    /// Counts distances in buckets of 0.05 units: 0.12 falls into bucket 2, and the last bucket
    /// takes everything from 0.95 up.
    /// </summary>
    public int[] Off { get; } = new int[20];
    public int[] Steps { get; } = new int[30];

    public IEnumerable<LogEntry> Errors => _match.World.Errors;

    public void Play(int ticks)
    {
        for (; ticks > 0; ticks--)
        {
            Steer();
            Advance();
            // Must come before the clients, which look positions up in the table that it fills.
            NoteServer();
            for (var i = 0; i < _match.World.Clients.Count; i++)
                NoteClient(i);
        }
    }

    public void Dispose() => _match.Dispose();

    private static Vector3[][] Table(int rows, int columns) => [.. Enumerable.Range(0, rows).Select(_ => new Vector3[columns])];

    private void Advance()
    {
        // The three frames add up to 0.05 seconds, and notes are still taken only once after them.
        if (Fine)
        {
            for (var i = 0; i < 3; i++)
                _match.World.Frame(0.05 / 3);
        }
        else
            _match.World.Ticks(1);
    }

    private void Steer()
    {
        for (var i = 0; i < _directions.Length; i++)
        {
            // Each player changes course in about one tick of twelve; one in eight of these
            // changes passes null instead of a direction.
            if (_random.Next(12) != 0)
                continue;

            var (sin, cos) = MathF.SinCos(_random.Next(360) * (MathF.PI / 180));
            _directions[i] = new Vector2(cos, sin);
            MovementMatch.Steer(_match.World.Clients[i], _match.Characters[i], _random.Next(8) == 0 ? null : _directions[i]);
        }
    }

    private void NoteServer()
    {
        var tick = _match.World.Server.Tick;
        for (var i = 0; i < _match.Characters.Count; i++)
            _served[i][tick % Remembered] = _match.Characters[i].Transform.Position;
    }

    private void NoteClient(int player)
    {
        var side = _match.World.Clients[player];
        var own = side.Find(_match.Characters[player]);
        _predicted[player][side.Tick % Remembered] = own.Transform.Position;
        var state = _match.World.Server.Run(() => _match.Characters[player].GetState(isSelf: true));
        // An input counts once, though the server may report it on several ticks, and only when
        // the client has reached its tick and thus stored a prediction. If the server advances by
        // several inputs between two looks, only the newest is compared.
        if (state.Tick > _comparedInputs[player] && state.Tick <= side.Tick)
        {
            _comparedInputs[player] = state.Tick;
            Compared++;
            if (Vector3.Distance(_predicted[player][state.Tick % Remembered], state.Position) > 0.03f)
            {
                Mispredicted++;
                var me = _match.Characters[player].Transform.Position;
                var near = _match.Characters.Where(c => c != _match.Characters[player]).Min(c => Vector3.Distance(c.Transform.Position, me));
                Notes.Add($"p{player} input {state.Tick} server {_match.World.Server.Tick} off {Vector3.Distance(_predicted[player][state.Tick % Remembered], state.Position):0.000} near {near:0.00} at {me}");
            }
        }

        for (var other = 0; other < _match.Characters.Count; other++)
        {
            if (other == player)
                continue;

            var position = side.Find(_match.Characters[other]).Transform.Position;
            // Others are shown Lerp ticks behind, so they are held against the server's position
            // of that earlier tick, not its latest.
            var tick = side.Tick - side.Core.GameLoop.Lerp;
            var served = _served[other][tick % Remembered];
            var off = Vector3.Distance(position, served);
            var step = Vector3.Distance(position, _shown[player][other]);
            // Leaves out the start, when the tables still hold zeros and a first step would be
            // measured from the origin. Twelve players give 12 * 11 = 132 sights a tick, so the
            // figures begin in tick 76; six players give 30 and need 334 ticks.
            if (Seen > 10000)
            {
                FarthestOff = MathF.Max(FarthestOff, off);
                LongestStep = MathF.Max(LongestStep, step);
                Off[Math.Min(19, (int)(off * 20))]++;
                Steps[Math.Min(29, (int)(step * 20))]++;
                // A stall: the shown character barely moved, although the server's moved more than
                // 0.1 in the tick being shown.
                if (step < 0.02f && Vector3.Distance(served, _served[other][(tick - 1) % Remembered]) > 0.1f)
                    Stalls++;
            }

            Seen++;
            _shown[player][other] = position;
        }
    }
}
