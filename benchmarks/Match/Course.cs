/*
 * Plays bot matches one after another in a shared HeadlessMatch and prints a report for each
 * trophy standing. Run lets Play make one Course per match, whose constructor hooks into the
 * damage and death events; these fill the wounds and falls while the frames run. Play counts the
 * ticks, and once a second Look samples the living bots, heaps, swims and the legendary guard.
 * Samples and wounds are filed under the part of the match that the tick count gives. Print then
 * folds the courses of one standing into medians, averages and rows over time.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Guards;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>The course of matches between bots: when animals die and of what, and whether guards stand in groups.</summary>
internal sealed class Course
{
    private const int SecondsPerPart = 30;
    private const int Parts = 14;
    private const int LastSeconds = 5;

    /// <summary>Seconds in water that count as long; crossing a river takes less.</summary>
    private const int LongSwim = 8;

    /// <summary>Guards nearer to each other than this, in world units, cannot be told apart.</summary>
    private const float HeapDistance = 1.5f;

    /// <summary>The number of guards in one place that look like a heap.</summary>
    private const int HeapSize = 4;

    /// <summary>The number of halts that are listed with their places.</summary>
    private const int LongestHalts = 12;

    /// <summary>
    /// The order matters: CauseOf returns indexes into this array, and the first dimension of
    /// _wounds follows it.
    /// </summary>
    private static readonly string[] Causes = ["animals", "guards", "fire", "else"];

    private readonly MatchReferee _referee;
    private readonly Halts _halts;
    /// <summary>
    /// Filled as animals die and therefore sorted by time, which FallOf needs to pick a fall by its
    /// index.
    /// </summary>
    private readonly List<(float Second, int Cause)> _falls = [];
    /// <summary>
    /// Damage in lives, that is divided by the victim's maximum health: 50 points taken from an
    /// animal with 200 add 0.25.
    /// </summary>
    private readonly float[,] _wounds = new float[Causes.Length, Parts];
    private readonly float[] _guardWounds = new float[Parts];
    private readonly float[] _weapons = new float[Parts];
    private readonly float[] _fighting = new float[Parts];
    /// <summary>
    /// Living bots summed over the seconds of a part, not a head count: ten bots that live through
    /// 30 s give 300.
    /// </summary>
    private readonly float[] _alive = new float[Parts];
    private readonly float[] _health = new float[Parts];
    private readonly int _animals;
    private int _ticks;
    private double _milliseconds;
    /// <summary>
    /// Seconds in water without a break, as of the last look; 0 for a player last seen on land.
    /// </summary>
    private readonly Dictionary<SceneObject, int> _swims = [];
    private int _heaps;
    private int _secondsInWater;
    private int _longSwims;
    private int _looks;
    /// <summary>
    /// Second is the time at which the guard was first noticed, and Lived and Found count from
    /// there. Outside is its distance beyond the edge of the red zone, negative inside it. Found
    /// stays null until an animal hurts the guard.
    /// </summary>
    private (float Second, float Outside, float Lived, float? Found)? _legend;
    private SceneObject? _legendary;

    /// <summary>
    /// Counts the animals and subscribes to the health of everybody who is in the match at this
    /// moment, so it must run after match.Begin has filled it and before the first frame, or early
    /// wounds would be missing.
    /// </summary>
    private Course(MatchReferee referee)
    {
        _referee = referee;
        _halts = new Halts(referee);
        _animals = referee.PlayersCollection.AllInGamePlayers.Count(IsAnimal);
        foreach (var player in referee.PlayersCollection.AllInGamePlayers.Where(IsAnimal))
        {
            var health = player.GetComponent<HealthController>()!;
            health.OnTookDamage += (amount, attacker, origin) => _wounds[CauseOf(attacker, origin), Part] += amount / (float)health.MaxHealth;
        }

        foreach (var guard in referee.PlayersCollection.GuardsInGame)
        {
            var health = guard.GetComponent<HealthController>()!;
            health.OnTookDamage += (amount, _, _) => _guardWounds[Part] += amount / (float)health.MaxHealth;
        }

        referee.ServerOnDie += (victim, killer) =>
        {
            // Deaths of guards and children are left out, so that the falls can be subtracted from
            // _animals. A killer that no longer exists is passed on as null.
            if (IsAnimal(victim.SceneObject))
                _falls.Add((Seconds, CauseOf(killer.Exists() ? killer.SceneObject : null, victim.GetComponent<HealthController>()!.LastChangeHealthOrigin)));
        };
    }

    private float Seconds => _ticks / (float)GameConstants.TicksPerSecond;

    /// <summary>
    /// Whole seconds divided by the length of a part: second 95.5 lies in part 3. The last part
    /// also takes everything after its end, which keeps the index inside the arrays however long a
    /// match lasts.
    /// </summary>
    private int Part => Math.Min((int)Seconds / SecondsPerPart, Parts - 1);

    /// <summary>
    /// Needs at least one match per standing, because Print reads the first course and Median fails
    /// on an empty list.
    /// </summary>
    public static void Run(int matches, string mode, params ReadOnlySpan<int> standings)
    {
        using var match = new HeadlessMatch();
        foreach (var trophies in standings)
        {
            var played = new List<Course>();
            for (var i = 0; i < matches; i++)
                played.Add(Play(match, mode, trophies));

            Print(trophies, played);
        }
    }

    private static Course Play(HeadlessMatch match, string mode, int trophies)
    {
        match.Begin(mode);
        var referee = match.Referee;
        foreach (var bot in referee.PlayersCollection.BotsInGame)
            referee.SpawnerServer!.ResetBotProfile(bot, trophies, trophies, charLevel: -1);

        var course = new Course(referee);
        while (referee.State == MatchState.Running)
        {
            // The tick is counted after its frame, so events raised within the frame still see the
            // time before it, and the first Look comes after one full second.
            course._milliseconds += match.MeasuredFrame();
            course._ticks++;
            course._halts.Look();
            if (course._ticks % GameConstants.TicksPerSecond == 0)
                course.Look();
        }

        course._halts.End();
        match.End();
        return course;
    }

    private static void Print(int trophies, List<Course> played)
    {
        Console.WriteLine($"{trophies} trophies, {played.Count} matches of {played[0]._animals} animals and {Median(played, static one => one.Seconds):0} s, ticks of {played.Average(static one => one._milliseconds / one._ticks):0.00} ms");
        Console.WriteLine($"  fallen: first {Median(played, static one => one.FallOf(1)):0} s; a quarter {Share(played, 0.25f)}; half {Share(played, 0.5f)}; three quarters {Share(played, 0.75f)}; in the last {LastSeconds} s {played.Average(static one => one._falls.Count(fall => fall.Second > one.Seconds - LastSeconds)):0.0}");
        Console.WriteLine($"  killed by: {string.Join(", ", Causes.Select((cause, i) => $"{cause} {played.Sum(one => one._falls.Count(fall => fall.Cause == i)) / (float)played.Sum(static one => one._falls.Count):0 %}"))}");
        Console.WriteLine($"  heaps of {HeapSize}: {played.Sum(static one => one._heaps) / (float)played.Sum(static one => one._looks):0.0 %} of all seconds; legendary guard: {string.Join(", ", played.Select(static one => one._legend is { } legend ? $"{(legend.Outside > 0 ? "outside, " : "")}{(legend.Found is { } found ? $"found after {found:0}" : "never found")} of {legend.Lived:0} s" : "none"))}");
        // Both sums grow by one per living bot and second, so their quotient is a share of the
        // time lived.
        Console.WriteLine($"  in water: {played.Sum(static one => one._secondsInWater) / played.Sum(static one => one._alive.Sum()):0.0 %} of the animals' time; for over {LongSwim} s {played.Average(static one => one._longSwims):0.0} times a match");
        PrintHalts([.. played.SelectMany(static one => one._halts.Found)], played.Count);
        Row("second", static i => $"{i * SecondsPerPart}");
        // Measured at the end of the part, while the head row shows its start: the column under 0
        // tells how many are alive at second 30.
        Row("alive", i => $"{played.Average(one => one.AliveAt((i + 1) * SecondsPerPart)):0.0}");
        for (var cause = 0; cause < Causes.Length; cause++)
            Row($"lives/{Causes[cause]}", i => $"{played.Average(one => one._wounds[cause, i]):0.0}");

        Row("guards' lives", i => $"{played.Average(one => one._guardWounds[i]):0.0}");
        Row("fallen", i => $"{played.Average(one => one._falls.Count(fall => (int)fall.Second / SecondsPerPart == i)):0.0}");
        Row("weapons", i => $"{Per(played, i, static one => one._weapons):0.0}");
        Row("with target", i => $"{Per(played, i, static one => one._fighting):0 %}");
        Row("health", i => $"{Per(played, i, static one => one._health):0 %}");

        static void Row(string head, Func<int, string> cell) => Console.WriteLine($"  {head,-14}{string.Concat(Enumerable.Range(0, 12).Select(i => $"{cell(i),7}"))}");
    }

    /// <summary>
    /// The halts come from all matches together. Sums are divided by the number of matches, but the
    /// list below them shows the longest single halts of the whole series, those of guards
    /// included.
    /// </summary>
    private static void PrintHalts(List<Halt> halts, int matches)
    {
        var animals = halts.Where(static halt => halt.Who != Halt.Guard).ToList();
        var kinds = animals.GroupBy(static halt => halt.What).OrderBy(static kind => kind.Key, StringComparer.Ordinal).Select(kind => $"{kind.Key} {kind.Sum(static halt => halt.Seconds) / matches:0.0} s");
        Console.WriteLine($"  without getting on: {animals.Sum(static halt => halt.Seconds) / matches:0.0} s a match ({string.Join(", ", kinds)}); guards {halts.Except(animals).Sum(static halt => halt.Seconds) / matches:0.0} s");
        foreach (var halt in halts.OrderByDescending(static halt => halt.Seconds).Take(LongestHalts))
            Console.WriteLine($"    {halt}");
    }

    /// <summary>
    /// The mean per living bot and second, over all matches. A part that nobody reached has no
    /// samples, and the lower limit of 1 makes it 0 instead of a division by zero.
    /// </summary>
    private static float Per(List<Course> played, int part, Func<Course, float[]> of) => played.Sum(one => of(one)[part]) / Math.Max(played.Sum(one => one._alive[part]), 1);

    /// <summary>
    /// The number of falls is cut to a whole one: with 10 animals, a quarter means the second fall.
    /// The percentage is the median of each match's own quotient, not the quotient of the two
    /// medians.
    /// </summary>
    private static string Share(List<Course> played, float share) =>
        $"{Median(played, one => one.FallOf((int)(one._animals * share))):0} s ({Median(played, one => one.FallOf((int)(one._animals * share)) / one.Seconds):0 %})";

    /// <summary>
    /// For an even count the two indexes differ and the middle values are averaged: 4 values use
    /// indexes 2 and 1, while 5 use index 2 twice.
    /// </summary>
    private static float Median(List<Course> played, Func<Course, float> of)
    {
        float[] sorted = [.. played.Select(of).Order()];
        return (sorted[sorted.Length / 2] + sorted[(sorted.Length - 1) / 2]) / 2;
    }

    private static bool IsAnimal(SceneObject player) => player.GetComponent<PlayerController>() is { IsGuard: false, IsChild: false };

    /// <summary>
    /// The origin is tested first, so the red zone counts as fire even if an attacker is given.
    /// Damage without an existing attacker is "else", and an attacker that is not a guard counts as
    /// an animal.
    /// </summary>
    private static int CauseOf(SceneObject? attacker, ChangeHealthOrigin origin) =>
        origin == ChangeHealthOrigin.DamageRedZone ? 2 : !attacker.Exists() ? 3 : PlayerBotController.IsGuard(attacker) ? 1 : 0;

    /// <summary>
    /// Counts from 1. If fewer animals fell, the length of the match stands in, so a median over
    /// several matches still has a value for each.
    /// </summary>
    private float FallOf(int number) => _falls.Count >= number ? _falls[number - 1].Second : Seconds;

    private float AliveAt(float second) => _animals - _falls.Count(fall => fall.Second < second);

    private void Look()
    {
        _looks++;
        var all = _referee.PlayersCollection.AllInGamePlayers.Concat(_referee.PlayersCollection.GuardsInGame).Select(static one => one.Transform.Position).ToList();
        // A place counts itself, as its distance to itself is 0, so a heap is one body with at
        // least three others around it. Animals count as well as guards, and a second adds at most
        // 1, however many heaps there are.
        _heaps += all.Exists(place => all.Count(other => Vector3.Distance(place, other) < HeapDistance) >= HeapSize) ? 1 : 0;
        foreach (var player in _referee.PlayersCollection.AllInGamePlayers)
        {
            // Skipped before anything is added, so that the sums below cover the same bots as
            // _alive, by which they are divided.
            if (player.GetComponent<PlayerBotController>() is not { } bot || bot.Health.IsDead())
                continue;

            _alive[Part]++;
            _weapons[Part] += bot.Inventory.GetWeaponsCount();
            _health[Part] += bot.Health.CurrentHealthPercent;
            Swim(player);
            _fighting[Part] += bot.Memory.Target.Exists() ? 1 : 0;
        }

        FollowLegend();
    }

    /// <summary>
    /// A swim counts as long at the moment it reaches LongSwim. The test is for equality, so 20 s
    /// without a break add 1 and not 13; leaving the water starts the count again.
    /// </summary>
    private void Swim(SceneObject player)
    {
        var isInWater = GameCore.Instance!.BiomeManager.GetBiome(player.Transform.Position).Type == BiomeType.Water;
        _swims[player] = isInWater ? _swims.GetValueOrDefault(player) + 1 : 0;
        _secondsInWater += isInWater ? 1 : 0;
        _longSwims += _swims[player] == LongSwim ? 1 : 0;
    }

    private void FollowLegend()
    {
        if (_legend == null)
            MeetLegend();

        // Lived is renewed every second while the guard is alive and thus stops at its last living
        // second. _legend is set together with _legendary, so it has a value here.
        if (_legendary.Exists() && !_legendary.GetComponent<HealthController>()!.IsDead())
            _legend = _legend!.Value with { Lived = Seconds - _legend.Value.Second };
    }

    /// <summary>
    /// Tried again every second until both a legendary guard and a red zone exist. After that
    /// _legend is set, so the handler below is added once a match.
    /// </summary>
    private void MeetLegend()
    {
        var guard = _referee.PlayersCollection.GuardsInGame.FirstOrDefault(static guard => guard.GetComponent<GuardUniqueBotController>().Exists());
        var zone = GameCore.Instance!.RedZoneHolder.Behaviour;
        if (!guard.Exists() || !zone.Exists())
            return;

        (_legendary, _legend) = (guard, (Seconds, Vector3.Distance(guard.Transform.Position, zone.Position) - zone.Radius, 0, null));
        guard.GetComponent<HealthController>()!.OnTookDamage += (_, attacker, _) =>
        {
            // The existing value wins, so Found keeps the time of the first wound by an animal;
            // wounds by other guards do not count.
            if (attacker.Exists() && IsAnimal(attacker))
                _legend = _legend!.Value with { Found = _legend.Value.Found ?? Seconds - _legend.Value.Second };
        };
    }
}
