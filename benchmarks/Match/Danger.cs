/*
 * Records what one player goes through in a match and prints the sums over many matches. The
 * damage event files wounds and their causes as they happen, and Look, called every tick, adds
 * shots, health and company and measures the stretches without an attack. The two meet in _wasHit,
 * which the event sets and the next Look uses and clears. End closes the stretches still open and
 * must come before Print, which relies on each match having at least one lull and one time without
 * a wound.
 */
using Game.Match.Bots;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>The danger for one player in the course of a match, and how long enemies in sight do not attack.</summary>
internal sealed class Danger
{
    private const int SecondsPerPart = 30;
    private const int Parts = 10;
    private const int LastFew = 3;
    private const int SecondsPerMinute = 60;

    /// <summary>The share of health below which players expect to be killed.</summary>
    private const float BeatenHealth = 0.25f;

    /// <summary>
    /// A lull longer than this is counted in the report, whereas Lull is the shorter time after
    /// which the others are asked for their targets.
    /// </summary>
    private const float LongLull = 20;
    private const float Lull = 10;

    private readonly SimplePlayer _player;
    private readonly Gunfire _fire;
    private readonly HealthController _health;
    private readonly int[] _ticksIn = new int[Parts];
    private readonly int[] _ticksInCompany = new int[Parts];
    private readonly int[] _shots = new int[Parts];
    private readonly float[] _wounds = new float[Parts];
    private readonly float[] _healthIn = new float[Parts];
    private readonly Dictionary<string, float> _causes = [];
    /// <summary>
    /// Answers by target, one per neighbour and second of a long lull: three neighbours over four
    /// seconds give 12.
    /// </summary>
    private readonly Dictionary<string, int> _othersAimAt = [];
    private readonly List<float> _lulls = [];
    private readonly List<float> _respites = [];
    /// <summary>
    /// Seconds before each wound. The first entry runs from the start of the match, the last one
    /// from the last wound to the end.
    /// </summary>
    private readonly List<float> _unhurt = [];
    private readonly List<float> _healthEachSecond = [];
    private readonly List<float> _lastFew = [];
    private int _ticks;
    private int _lastWound;
    private float _lowest = 1;
    /// <summary>
    /// Ticks in company since the last shot or wound. Time alone pauses the count without resetting
    /// it: 5 s in company, 10 s alone and 5 s in company make a lull of 10 s.
    /// </summary>
    private int _lull;
    private int _respite;
    private bool _wasHit;

    /// <param name="player">The player in danger.</param>
    /// <param name="fire">The shots at that player.</param>
    public Danger(SimplePlayer player, Gunfire fire)
    {
        (_player, _fire, _health) = (player, fire, player.Player.GetComponent<HealthController>()!);
        var body = player.Player.SceneObject;
        _health.OnTookDamage += (amount, attacker, _) =>
        {
            // Damage without an attacker, or by the player himself, still lowers the health that
            // Look reads, but it is no attack and ends no lull.
            if (!attacker.Exists() || attacker == body)
                return;

            var lives = amount / (float)_health.MaxHealth;
            // Splits the wounds by whether the attacker's bot has this player as its target at
            // that moment. A hit by an animal that is after somebody else goes to "animals who aim
            // at others", as does one by an attacker without a bot.
            var cause = $"{(PlayerBotController.IsGuard(attacker) ? "guards" : "animals")}{(attacker.GetComponent<PlayerBotController>()?.Memory.Target == body ? "" : " who aim at others")}";
            _causes[cause] = _causes.GetValueOrDefault(cause) + lives;
            _wounds[Part] += lives;
            _wasHit = true;
            _unhurt.Add((_ticks - _lastWound) / (float)GameConstants.TicksPerSecond);
            _lastWound = _ticks;
        };
    }

    /// <summary>
    /// Whole parts since the start; the last one also takes all later ticks, so the index stays
    /// inside the arrays.
    /// </summary>
    private int Part => Math.Min(_ticks / (SecondsPerPart * GameConstants.TicksPerSecond), Parts - 1);

    /// <summary>The lulls after the first shot, because before it players do not expect any.</summary>
    private IEnumerable<float> Lulls => _lulls.Skip(_lulls.Count > 1 ? 1 : 0);

    /// <summary>Must be called every tick.</summary>
    public void Look(bool hasCompany)
    {
        var shots = _fire.Listen();
        var isBeaten = _health.CurrentHealthPercent < BeatenHealth;
        _shots[Part] += shots;
        _lowest = MathF.Min(_lowest, _health.CurrentHealthPercent);
        if (_ticks % GameConstants.TicksPerSecond == 0)
        {
            _healthEachSecond.Add(_health.CurrentHealthPercent);
            // Sampled only while one to three others are in the match. The lower bound also
            // protects Average, which throws on an empty array.
            if (GameCore.MatchReferee!.PlayersCollection.AllInGamePlayers.Where(other => other != _player.Player.SceneObject).ToArray() is { Length: > 0 and <= LastFew } others)
                _lastFew.Add(others.Average(static other => other.GetComponent<HealthController>()!.CurrentHealthPercent));
        }

        _ticksIn[Part]++;
        _healthIn[Part] += _health.CurrentHealthPercent;
        _ticksInCompany[Part] += hasCompany ? 1 : 0;
        _lull += hasCompany ? 1 : 0;
        _respite += isBeaten ? 1 : 0;
        // Comes after the counting above, so the tick of the shot still belongs to the lull that
        // it ends.
        if (shots > 0 || _wasHit)
            End(_lulls, ref _lull);

        // A respite ends with an attack or when health is back at the limit. Unlike a lull it is
        // stored only if it has begun, since otherwise every shot at a healthy player would add a
        // zero.
        if (_respite > 0 && (shots > 0 || _wasHit || !isBeaten))
            End(_respites, ref _respite);

        // Tested after a shot has reset the lull, so nobody is asked in the second of an attack.
        if (_lull > Lull * GameConstants.TicksPerSecond && _ticks % GameConstants.TicksPerSecond == 0)
            AskOthers();

        // Cleared at the end, so that a wound between two calls counts in exactly one of them. The
        // tick is raised last, which gives the first call tick 0 and with it a health sample.
        _wasHit = false;
        _ticks++;
    }

    /// <summary>Must be called once after the match.</summary>
    public void End()
    {
        End(_lulls, ref _lull);
        // For a player who was never hurt this is the first entry and holds the length of the
        // match, so _unhurt[0] exists in any case.
        _unhurt.Add((_ticks - _lastWound) / (float)GameConstants.TicksPerSecond);
        if (_respite > 0)
            End(_respites, ref _respite);
    }

    public static void Print(IReadOnlyList<Danger> played)
    {
        Row("second", static i => $"{i * SecondsPerPart}");
        Row("still in", i => $"{played.Count(one => one._ticksIn[i] > 0)}");
        Row("health", i => $"{played.Sum(one => one._healthIn[i]) / Ticks(i, static one => one._ticksIn):0 %}");
        Row("in company", i => $"{played.Sum(one => one._ticksInCompany[i]) / Ticks(i, static one => one._ticksIn):0 %}");
        // Shots per tick in company, turned into minutes: 0.01 per tick would be 18 a minute at 30
        // ticks a second. The row below divides by all ticks instead, in company or not.
        Row("shots/minute", i => $"{played.Sum(one => one._shots[i]) / Ticks(i, static one => one._ticksInCompany) * 60 * GameConstants.TicksPerSecond:0.0}");
        Row("lives/minute", i => $"{played.Sum(one => one._wounds[i]) / Ticks(i, static one => one._ticksIn) * 60 * GameConstants.TicksPerSecond:0.00}");
        Console.WriteLine($"  longest time in company without a shot at him: {Quantiles(played.Select(static one => one.Lulls.Max()))}; over {LongLull} s {played.Average(static one => one.Lulls.Count(static lull => lull > LongLull)):0.0} times a match");
        Console.WriteLine($"  the same with under {BeatenHealth:0 %} health, in company or not: {Quantiles(played.Where(static one => one._respites.Count > 0).Select(static one => one._respites.Max()))}");
        // With one entry there is no time between wounds, so the first entry stands in and Max has
        // something to work on.
        Console.WriteLine($"  until he is first hurt: {Quantiles(played.Select(static one => one._unhurt[0]))}; the longest time between two wounds: {Quantiles(played.Select(static one => one._unhurt.Skip(1).DefaultIfEmpty(one._unhurt[0]).Max()))}");
        Console.WriteLine($"  the least health he has: {Fifths(played.Select(static one => one._lowest))} at most in each fifth of the matches");
        // Health is sampled once a second, so the last 60 entries are the last minute. Shorter
        // matches use all they have.
        Console.WriteLine($"  the same in his last minute, if he survives: {Fifths(played.Where(static one => !one._health.IsDead()).Select(static one => one._healthEachSecond.TakeLast(SecondsPerMinute).Min()))}");
        Console.WriteLine($"  the last {LastFew} opponents have {played.SelectMany(static one => one._lastFew).DefaultIfEmpty().Average():0 %} health");
        Console.WriteLine($"  lives lost a match to {Shares(static one => one._causes, played.Count, "0.00")}");
        Console.WriteLine($"  after {Lull} s without a shot, others aim at {Shares(static one => one._othersAimAt.ToDictionary(static aim => aim.Key, static aim => (float)aim.Value), Math.Max(played.Sum(static one => one._othersAimAt.Values.Sum()), 1), "0 %")}");

        // At least 1, so a part that no player reached shows 0 instead of dividing by zero.
        float Ticks(int part, Func<Danger, int[]> of) => Math.Max(played.Sum(one => of(one)[part]), 1);
        string Shares(Func<Danger, Dictionary<string, float>> of, float all, string format) => string.Join(", ", played.SelectMany(of).GroupBy(static entry => entry.Key)
            .Select(group => (group.Key, Share: group.Sum(static entry => entry.Value) / all)).OrderByDescending(static entry => entry.Share).Select(entry => $"{entry.Key} {entry.Share.ToString(format)}"));
    }

    private static void Row(string head, Func<int, string> cell) => Console.WriteLine($"  {head,-14}{string.Concat(Enumerable.Range(0, Parts).Select(i => $"{cell(i),7}"))}");

    /// <summary>
    /// Takes values by index without interpolation: of 10 sorted values these are indexes 5, 7 and
    /// 9. An empty sequence is a case of its own, as it has no value to take.
    /// </summary>
    private static string Quantiles(IEnumerable<float> seconds)
    {
        float[] sorted = [.. seconds.Order()];
        return sorted.Length == 0 ? "never" : $"median {sorted[sorted.Length / 2]:0} s, a quarter over {sorted[sorted.Length * 3 / 4]:0} s, one in ten over {sorted[sorted.Length * 9 / 10]:0} s";
    }

    /// <summary>
    /// The group size is rounded up, which gives at most five groups: 10 values make pairs, and the
    /// higher one of each pair is printed. The lower limit of 1 is for an empty sequence, because
    /// Chunk does not accept 0.
    /// </summary>
    private static string Fifths(IEnumerable<float> shares)
    {
        float[] sorted = [.. shares.Order()];
        return string.Join(", ", sorted.Chunk(Math.Max((sorted.Length + 4) / 5, 1)).Select(static fifth => $"{fifth[^1]:0 %}"));
    }

    private static void End(List<float> times, ref int ticks)
    {
        times.Add(ticks / (float)GameConstants.TicksPerSecond);
        ticks = 0;
    }

    /// <summary>
    /// Asks each one in the player's company whom its bot has as target. Someone without a bot or
    /// with a target that no longer exists counts as "nobody".
    /// </summary>
    private void AskOthers()
    {
        foreach (var other in _player.Company)
        {
            var target = other.GetComponent<PlayerBotController>()?.Memory.Target;
            var aim = !target.Exists() ? "nobody" : target == _player.Player.SceneObject ? "him" : PlayerBotController.IsGuard(target) ? "guards" : "animals";
            _othersAimAt[aim] = _othersAimAt.GetValueOrDefault(aim) + 1;
        }
    }
}
