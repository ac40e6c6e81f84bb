/*
 * Plays trio matches between bots and keeps a Fall for each player who goes down while a teammate
 * is left. Run calls Look after every frame, which at intervals knocks somebody down, then picks
 * up new falls from fights and lets each open Fall follow its player. A Fall writes down once a
 * second what the teammates do, until the player is up, dead or gone. At the end Run lists the
 * falls without a recovery and counts both kinds.
 */
using System.Globalization;
using System.Numerics;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>How many knocked-down players in team matches are revived, and what their teams do otherwise.</summary>
/// <remarks>In addition to those who fall in fights, the measurement regularly knocks down a player whose team is still alive.</remarks>
internal sealed class Falls
{
    private const int TicksBetweenFalls = 20 * GameConstants.TicksPerSecond;
    /// <summary>
    /// Staged falls come at multiples of 20 s after this tick, so the first one is at 60 s, not at
    /// 50 s.
    /// </summary>
    private const int FirstFallTick = 50 * GameConstants.TicksPerSecond;
    private const float Near = 12;

    private readonly MatchReferee _referee;
    private readonly List<Fall> _falls = [];
    /// <summary>
    /// The fixed seed starts the same sequence of numbers in each match.
    /// </summary>
    private readonly Random _random = new(1);
    private int _ticks;

    private Falls(MatchReferee referee) => _referee = referee;

    public static void Run(int matches)
    {
        using var match = new HeadlessMatch();
        var all = new List<Fall>();
        for (var i = 0; i < matches; i++)
        {
            match.Begin("trio");
            var falls = new Falls(match.Referee);
            while (match.Referee.State == MatchState.Running)
            {
                match.Frame();
                falls.Look();
            }

            all.AddRange(falls._falls);
            match.End();
        }

        // Includes players still on the ground when their match ended.
        foreach (var fall in all.Where(static fall => !fall.GotUp))
            Console.WriteLine(fall);

        foreach (var kind in all.GroupBy(static fall => fall.IsStaged))
            Console.WriteLine($"{(kind.Key ? "fell by themselves" : "fell in a fight")}: {kind.Count()}, reached by somebody {kind.Count(static fall => fall.WasHelped)}, back on their feet {kind.Count(static fall => fall.GotUp)}");
    }

    private void Look()
    {
        // Staging comes before the search below, which then finds the victim's open Fall and does
        // not add a second one as a fight.
        if (++_ticks > FirstFallTick && _ticks % TicksBetweenFalls == 0)
            Stage();

        foreach (var player in _referee.PlayersCollection.AllInGamePlayers)
        {
            var health = player.GetComponent<HealthController>()!;
            // One open Fall per player, but a new one if he goes down again later. Without a
            // teammate left there is nobody to revive him, so such falls are not recorded.
            if (health.IsOnGround && !_falls.Exists(fall => fall.Player == player && !fall.IsOver) && Standing(player).Any())
                _falls.Add(new Fall(player, _ticks, isStaged: false));
        }

        foreach (var fall in _falls.Where(static fall => !fall.IsOver))
            fall.Follow(_ticks, Standing(fall.Player));
    }

    private void Stage()
    {
        // Exactly two teammates who are not dead, so the whole team of three is still there when
        // one of them is knocked down.
        var candidates = _referee.PlayersCollection.AllInGamePlayers.Where(player => !player.GetComponent<HealthController>()!.IsDead() && Standing(player).Count() == 2).ToArray();
        if (candidates.Length == 0)
            return;

        var victim = candidates[_random.Next(candidates.Length)];
        victim.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, true, false);
        _falls.Add(new Fall(victim, _ticks, isStaged: true));
    }

    /// <summary>
    /// Returns nothing for a player who no longer exists, as his team could not be looked up. The
    /// filter runs when the result is enumerated, so Follow pays for it only in the ticks in which
    /// it writes an entry.
    /// </summary>
    private IEnumerable<SceneObject> Standing(SceneObject player) => !player.Exists() ? [] :
        _referee.TeamManager.GetTeamObjects(player.GetComponent<PlayerController>()!.NetId, strongOnly: true)
            .Where(mate => mate.Exists() && mate != player && mate.GetComponent<HealthController>() is { } health && !health.IsDead());

    /// <summary>A player on the ground, until revived or dead.</summary>
    private sealed class Fall(SceneObject player, int tick, bool isStaged)
    {
        private readonly List<string> _team = [];

        public SceneObject Player => player;

        public bool IsStaged => isStaged;

        public bool IsOver { get; private set; }

        public bool WasHelped { get; private set; }

        public bool GotUp { get; private set; }

        /// <summary>
        /// Closes the fall as soon as the player is not on the ground: alive means up, while dead
        /// or gone means not.
        /// </summary>
        public void Follow(int now, IEnumerable<SceneObject> team)
        {
            if (!player.Exists() || player.GetComponent<HealthController>() is not { IsOnGround: true })
            {
                (IsOver, GotUp) = (true, player.Exists() && !player.GetComponent<HealthController>()!.IsDead());
                _team.Add($"{(now - tick) / (float)GameConstants.TicksPerSecond:0.0} s {(GotUp ? "up" : "dead")}");
                return;
            }

            // Stays true once set, so help that was broken off still counts as reached.
            WasHelped |= player.GetComponent<RevivalController>()!.IsHealing;
            // Counted from the tick of the fall, so the first entry shows the team at that very
            // moment.
            if ((now - tick) % GameConstants.TicksPerSecond == 0)
                _team.Add($"{string.Join(" & ", team.Select(Describe))}");
        }

        public override string ToString() => $"{(isStaged ? "staged" : "fought")}{(WasHelped ? ", reached," : "")} at {TimeSpan.FromSeconds(tick / (double)GameConstants.TicksPerSecond):m\\:ss}: {string.Join(" | ", _team)}";

        /// <summary>
        /// One teammate in short form: "7m 80% comes zone 2/3 (1 guards)" is 7 units away with 80 %
        /// health, on the way to the fallen player, who lies outside the safe area. Of three
        /// opponents within Near of him, one a guard, this bot does not expect to beat two. "flees"
        /// is added when the teammate itself is outside the safe area.
        /// </summary>
        private string Describe(SceneObject mate)
        {
            var bot = mate.GetComponent<PlayerBotController>()!;
            var place = player.Transform.Position;
            // The search fills this buffer and returns the count, so only the first count entries
            // may be read.
            var opponents = new Engine.Physics.Collider[50];
            var count = bot.Sight.FindOpponents(place, Near, opponents);
            var strong = opponents.Take(count).Count(opponent => !bot.CanIWinThisBattle(opponent.SceneObject));
            return string.Create(CultureInfo.InvariantCulture, $"{Vector3.Distance(mate.Transform.Position, place):0}m {bot.Health.CurrentHealthPercent:0%}{(bot.HelpingTeamMember == player ? " comes" : bot.HelpingTeamMember.Exists() ? " other" : "")}{(bot.IsOnSafeArea(place) ? "" : " zone")}{(bot.IsOnSafeArea() ? "" : " flees")} {strong}/{count}{(opponents.Take(count).Count(opponent => PlayerBotController.IsGuard(opponent.SceneObject)) is > 0 and var guards ? $" ({guards} guards)" : "")}");
        }
    }
}
