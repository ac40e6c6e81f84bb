/*
 * Measures how often bots use their specials and what follows from each use. Begin attaches a
 * SpecialWatch to each chosen bot and points it to the Record of its animal, which bots of the
 * same animal share. The watch fills that record from three sides: the use of a special, the
 * damage events to which Begin subscribes, and the fixed ticks. Records hold plain sums, so Add
 * can merge tallies, and only Print turns them into averages.
 */
using System.Numerics;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Benchmarks.Match;

/// <summary>How often bots use each animal's special, and its effects.</summary>
internal sealed class SpecialTally
{
    private readonly SortedDictionary<string, Record> _records = new(StringComparer.Ordinal);

    /// <summary>Starts to watch all bots of a match.</summary>
    public void Begin(MatchReferee referee)
    {
        var watches = new List<SpecialWatch>();
        foreach (var player in referee.PlayersCollection.BotsInGame)
        {
            // Guards, children and players without a profile get no watch, so damage to them is
            // not noted either.
            if (player.GetComponent<PlayerController>() is not { IsGuard: false, IsChild: false, Profile: { } profile })
                continue;

            if (!_records.TryGetValue(profile.CharacterKey, out var record))
                _records.Add(profile.CharacterKey, record = new Record());

            var watch = player.AddComponent<SpecialWatch>();
            watch.Record = record;
            watches.Add(watch);
        }

        foreach (var watch in watches)
        {
            // The handler runs on the victim's side but serves both: its own watch notes the hurt,
            // and the attacker's watch, if it has one, notes the hit. Damage that a bot does to
            // itself counts only as hurt.
            watch.GetComponent<HealthController>()!.OnTookDamage += (damage, attacker, origin) =>
            {
                watch.NoteHurt(damage);
                if (attacker.Exists() && FindOwner(attacker) is var other && other.Exists() && other != watch)
                    other.NoteHit(damage, isOwn: attacker == other.SceneObject, origin);
            };
        }
    }

    /// <summary>Adds the results of other matches.</summary>
    public void Add(SpecialTally others)
    {
        foreach (var (animal, other) in others._records)
        {
            // An animal that is new here takes over the other tally's Record itself, not a copy,
            // so the two tallies share it from then on.
            if (_records.TryGetValue(animal, out var record))
                record.Add(other);
            else
                _records.Add(animal, other);
        }
    }

    public void Print()
    {
        Console.WriteLine($"{"special of",-12}{"minutes",9}{"a minute",10}{"target at",11}{"hits",7}{"damage",8}{"way",6}{"healed",8}{"hurt before",13}{"after",7}");
        foreach (var (animal, record) in _records)
        {
            // An animal that never used its special is divided by 1 and so shows 0. Several hits
            // can come from one use: 3 hits in 2 uses print as 150 %.
            var uses = Math.Max(record.Uses, 1f);
            Console.WriteLine(
                $"{animal,-12}{record.Ticks / 60f / GameConstants.TicksPerSecond,9:0}{record.Uses * 60f * GameConstants.TicksPerSecond / record.Ticks,10:0.0}{record.Distance / Math.Max(record.Aimed, 1),11:0.0}"
                + $"{record.Hits / uses,7:0 %}{record.Damage / uses,8:0}{record.Way / uses,6:0.0}{record.Healed / uses,8:0}{record.HurtBefore / uses,13:0}{record.HurtAfter / uses,7:0}");
        }
    }

    /// <summary>Finds the bot to which an attack counts; attacks of a summoned creature count for its owner.</summary>
    private static SpecialWatch? FindOwner(SceneObject attacker) =>
        attacker.GetComponent<SpecialWatch>() is { } own ? own
        : attacker.GetComponent<PlayerController>() is { ParentNetId: > 0 and var parent } && GameNetworkHelper.GetObjectFromNetIdValue(parent) is var owner && owner.Exists() ? owner.GetComponent<SpecialWatch>()
        : null;

    internal sealed class Record
    {
        /// <summary>
        /// Aimed counts only the uses during which the bot had a target, and is therefore the
        /// divisor for Distance instead of Uses.
        /// </summary>
        public int Ticks, Uses, Aimed, Hits;
        public float Distance, Damage, Way, Healed, HurtBefore, HurtAfter;

        public void Add(Record other)
        {
            (Ticks, Uses, Aimed, Hits) = (Ticks + other.Ticks, Uses + other.Uses, Aimed + other.Aimed, Hits + other.Hits);
            (Distance, Damage, Way) = (Distance + other.Distance, Damage + other.Damage, Way + other.Way);
            (Healed, HurtBefore, HurtAfter) = (Healed + other.Healed, HurtBefore + other.HurtBefore, HurtAfter + other.HurtAfter);
        }
    }
}

/// <summary>Counts the specials of one bot.</summary>
internal sealed partial class SpecialWatch : GameBehaviour, ISpecialServer, IGameFixedUpdateObserver
{
    private const int Window = 3 * GameConstants.TicksPerSecond;

    /// <summary>
    /// Entries are in the order of their ticks, so the oldest is at the front.
    /// </summary>
    private readonly Queue<(int Tick, int Damage)> _hurt = new(64);
    /// <summary>
    /// The tick of the latest use, or -1 before the first. IsUsing tests for this, as otherwise the
    /// first ticks of a match would seem to follow a use.
    /// </summary>
    private int _useTick = -1;
    private int _health;
    private Vector3 _place;

    public SpecialTally.Record Record { get; set; } = null!;

    private bool IsUsing => _useTick >= 0 && GameCore.Tick - _useTick <= Window;

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill)
    {
        Record.Uses++;
        // The queue is trimmed only when new damage arrives, so it can still hold entries that are
        // too old by now.
        foreach (var (tick, damage) in _hurt)
            Record.HurtBefore += GameCore.Tick - tick <= Window ? damage : 0;

        if (GetComponent<PlayerBotController>()?.Memory.Target is var target && target.Exists())
        {
            Record.Aimed++;
            Record.Distance += Vector3.Distance(target.Transform.Position, Transform.Position);
        }

        (_useTick, _place) = (GameCore.Tick, Transform.Position);
    }

    public void NoteHurt(int damage)
    {
        // Stops at the first entry within the window, because those behind it are newer.
        while (_hurt.TryPeek(out var oldest) && GameCore.Tick - oldest.Tick > Window)
            _hurt.Dequeue();

        _hurt.Enqueue((GameCore.Tick, damage));
        // With two uses close together, the same damage can count as hurt after the first and as
        // hurt before the second.
        if (IsUsing)
            Record.HurtAfter += damage;
    }

    public void NoteHit(int damage, bool isOwn, ChangeHealthOrigin origin)
    {
        // The pattern's alternatives belong together, so isOwn applies to all four origins: the
        // bot's own hits with these are left out, while those of a creature it summoned count. The
        // time since the last use plays no part here.
        if (isOwn && origin is ChangeHealthOrigin.DamageBow or ChangeHealthOrigin.DamageSpear or ChangeHealthOrigin.DamageShotgun or ChangeHealthOrigin.DamageBomb)
            return;

        Record.Damage += damage;
        Record.Hits++;
    }

    public void FixedUpdateLoop()
    {
        var health = GetComponent<HealthController>()!;
        if (health.IsDead())
            return;

        Record.Ticks++;
        // Compares with the health one tick ago, so only the net gain counts: 200 healed and 50
        // lost within a tick add 150.
        if (IsUsing && health.CurrentHealth > _health)
            Record.Healed += health.CurrentHealth - _health;

        _health = health.CurrentHealth;
        // Equality makes this happen once for each use, when the window ends. A further use before
        // then restarts the window, and the earlier one adds no way.
        if (_useTick >= 0 && GameCore.Tick - _useTick == Window)
            Record.Way += Vector3.Distance(_place, Transform.Position);
    }
}
