/*
 * Gathers statistics on the bots of a match and prints them as text. Deaths come in through the
 * referee's event from construction on; the caller drives the rest, with Look to sample what each
 * living bot is doing and Watch to follow movements tick by tick. Both keep their own record of
 * positions, so that neither disturbs the distances of the other. Print may follow at any time and
 * resets nothing.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Platform.Geometry;

namespace Benchmarks.Match;

/// <summary>Records the actions of a match's bots.</summary>
internal sealed class BotTrace
{
    private readonly MatchReferee _referee;
    private readonly Dictionary<string, int> _deaths = [];
    private readonly Dictionary<string, int> _doings = [];
    private readonly Dictionary<SceneObject, Vector3> _places = [];
    private readonly List<string> _course = [];
    private readonly Dictionary<string, int> _turns = [];
    private readonly Dictionary<SceneObject, Gait> _gaits = [];
    private int _seconds;
    private int _ticks;

    public BotTrace(MatchReferee referee)
    {
        _referee = referee;
        referee.ServerOnDie += (victim, killer) =>
        {
            var origin = victim.GetComponent<HealthController>()!.LastChangeHealthOrigin;
            // A killer that no longer exists counts as nobody, and guards are told apart from
            // players.
            Count(_deaths, $"{origin}{(killer.Exists() ? killer.IsGuard ? " by guard" : "" : " by nobody")}");
        };
    }

    /// <summary>
    /// Must be called once a second for the printed "every 30 s" to be true. The calls 1, 31, 61
    /// and so on add to the course.
    /// </summary>
    public void Look()
    {
        var players = _referee.PlayersCollection;
        if (_seconds++ % 30 == 0)
            _course.Add($"{players.AllInGamePlayers.Count}+{players.GuardsInGame.Count}");

        foreach (var player in players.AllInGamePlayers.Concat(players.GuardsInGame))
        {
            if (player.GetComponent<PlayerBotController>() is not { } bot || bot.Health.IsDead())
                continue;

            var place = player.Transform.Position;
            // A player seen for the first time has no earlier place; 9 is simply far enough not to
            // count as standing.
            var way = _places.TryGetValue(player, out var before) ? Vector3.Distance(before, place) : 9;
            _places[player] = place;
            Count(_doings, $"{(bot.Player.IsGuard ? "guard" : "bot")} {Doing(bot)}{(way < 0.5f ? ", standing" : "")}");
        }
    }

    /// <summary>Counts bots that turn back twice within a moment, which looks indecisive; must be called every tick.</summary>
    public void Watch()
    {
        _ticks++;
        foreach (var player in _referee.PlayersCollection.AllInGamePlayers)
        {
            if (player.GetComponent<PlayerBotController>() is not { } bot || bot.Health.IsDead())
                continue;

            var gait = _gaits.TryGetValue(player, out var known) ? known : _gaits[player] = new Gait { Place = player.Transform.Position };
            var step = player.Transform.Position - gait.Place;
            gait.Place = player.Transform.Position;
            // Leaves the remembered direction alone, so a bot that pauses and then walks back
            // still counts as turning. It also keeps a zero step away from Normalize.
            if (step.Length() is < 0.05f or > 1)
                continue;

            var direction = Vector3.Normalize(step);
            // A cosine below -0.3 means a turn of more than about 107 degrees. The first step is
            // no turn, because the direction is still zero and so is the product.
            if (Vector3.Dot(direction, gait.Direction) < -0.3f)
            {
                // Turns at ticks 40 and 50 count once, at the second. The first turn of a bot does
                // not count, as LastTurn starts at -100.
                if (_ticks - gait.LastTurn < 15)
                    Count(_turns, bot.Memory.WantsItem && bot.Path.DistanceToTarget() < 1 ? "picks up" : Doing(bot));

                gait.LastTurn = _ticks;
            }

            gait.Direction = direction;
        }
    }

    public void Print()
    {
        Console.WriteLine($"  turns round twice within a moment: {Text(_turns, 1, "")}");
        Console.WriteLine($"  alive every 30 s: {string.Join(' ', _course)}");
        Console.WriteLine($"  deaths: {Text(_deaths, 1, "")}");
        // Dividing by a hundredth of the sum gives percentages: 30 of 120 samples are 30 / 1.2 =
        // 25 %.
        Console.WriteLine($"  time: {Text(_doings, _doings.Values.Sum() / 100f, " %")}");
    }

    /// <summary>
    /// The first condition that holds wins, so a bot that fights outside the safe area counts as
    /// fleeing.
    /// </summary>
    private static string Doing(PlayerBotController bot) =>
        !bot.IsOnSafeArea() ? "flees" : bot.HelpingTeamMember.Exists() ? "helps" : bot.Memory.Target.Exists() ? "fights" : bot.Memory.WantsItem ? "fetches" : ArenaRoot.FloorAt(bot.Transform.Position.ToVector2()).IsBush() ? "sneaks through a bush" : "roams";

    private static void Count(Dictionary<string, int> counts, string what) => counts[what] = counts.GetValueOrDefault(what) + 1;

    private static string Text(Dictionary<string, int> counts, float unit, string sign) =>
        string.Join(", ", counts.OrderByDescending(static entry => entry.Value).Select(entry => $"{entry.Key} {entry.Value / unit:0.#}{sign}"));

    /// <summary>A bot's last movement.</summary>
    private sealed class Gait
    {
        public Vector3 Place { get; set; }
        public Vector3 Direction { get; set; }
        public int LastTurn { get; set; } = -100;
    }
}
