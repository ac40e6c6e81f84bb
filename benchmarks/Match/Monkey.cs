using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;
using Game.Platform.Objects;
using Game.Screens.Hud;
using Game.Screens.Tests;
using Game.Screens.Tests.Hud;
using Xunit.Sdk;

namespace Benchmarks.Match;

/// <summary>Lets three players on clients of a server press anything in any order, while anything happens to them.</summary>
/// <remarks>
/// Lists errors in the log, and players who stay held, hidden, slow or at a wrong place, or whose client disagrees with the server. Each line of
/// a match's log begins with a seed that decides the whole step, so that a log can be played again, also without some of its lines.
/// </remarks>
internal sealed class Monkey : IDisposable
{
    private const string Folder = "artifacts/monkey";
    private const int StepsPerMatch = 150;
    private const int LinesToPrint = 12;

    /// <summary>Seconds after which every special, poison and lock has ended.</summary>
    private const int LongestEffect = 25;

    /// <summary>The farthest that a finger moves, in pixels.</summary>
    private const int LongestWay = 100;

    private static readonly string[] Names = ["ann", "bob", "cal"];
    private static readonly string[] Modes = ["solo", "duo", "trio", "deathmatch"];
    private static readonly double[] Delays = [0.03, 0.08, 0.15];
    private static readonly string[] Animals = [.. ControlMatch.Animals.Select(static animal => animal.ToCharacterId()!)];

    private static readonly Key[] Keys = [Key.W, Key.A, Key.S, Key.D, Key.Space, Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.E, Key.F, Key.G, Key.H, Key.T];

    private readonly TextWriter _log;
    private readonly OpenMatch _match;
    private readonly Visitor[] _players;
    private readonly SceneObject[] _views;
    private readonly Knowledge _knowledge = new();

    /// <summary>Each player's state at the start, when nothing has happened yet.</summary>
    private readonly string[] _atRest;

    /// <summary>What clients have always known otherwise than the server.</summary>
    private readonly HashSet<string> _usual;

    /// <param name="seed">Decides the mode, the animals and the delay of all messages.</param>
    /// <param name="log">Receives a line for each step.</param>
    private Monkey(int seed, TextWriter log)
    {
        var random = new Random(seed);
        var (mode, delay, animals) = (Pick(random, Modes), Pick(random, Delays), random.GetItems(Animals, Names.Length));
        _log = log;
        _log.WriteLine($"{seed} {mode}, {delay * 1000:0} ms, {string.Join(", ", animals)}");
        ContentTypes.Include(typeof(GameplayView).Assembly);
        _match = OpenMatch.Dedicated(gameMode: mode, delay: delay, animals: Animals);
        foreach (var (name, animal) in Names.Zip(animals))
            _match.Characters[name] = animal;

        if (mode is "duo" or "trio")
            _match.Parties["ann"] = _match.Parties["bob"] = "friends";

        _players = [.. Names.Select(name => _match.Join(name))];
        _views = [.. _players.Select(ShowControls)];
        _match.WaitForStart();
        _match.PutOutFire();
        _match.Wait(1);
        _atRest = [.. _players.Select(player => Describe(_match.ServerSide, _match.ServerSide.Find(player.Own!)))];
        _usual = [.. _players.SelectMany(player => _knowledge.FindDifferences(_match, player).Keys)];
    }

    /// <summary>Plays matches on all cores.</summary>
    /// <param name="seed">Decides all matches and their steps.</param>
    /// <param name="minutes">The minutes after which no further match begins.</param>
    public static void Run(int seed, double minutes)
    {
        var (end, matches, faults) = (DateTime.UtcNow.AddMinutes(minutes), 0, 0);
        Directory.CreateDirectory(Folder);
        var onAllCores = new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount };
        Parallel.ForEach(Partitioner.Create(FindSeeds(), EnumerablePartitionerOptions.NoBuffering), onAllCores, match =>
        {
            var (file, random) = ($"{Folder}/{match}.log", new Random(match));
            string? fault;
            using (var log = new StreamWriter(file) { AutoFlush = true })
                fault = Play([match, .. Enumerable.Range(0, StepsPerMatch).Select(_ => random.Next())], log);

            Interlocked.Increment(ref matches);
            if (fault == null)
            {
                File.Delete(file);
                return;
            }

            Interlocked.Increment(ref faults);
            Console.WriteLine($"{fault}\nafter\n{string.Join('\n', File.ReadLines(file).TakeLast(LinesToPrint))}\nTo play it again: monkey {file}\n");
        });
        Console.WriteLine($"{faults} faults in {matches} matches");

        IEnumerable<int> FindSeeds()
        {
            for (var random = new Random(seed); DateTime.UtcNow < end;)
                yield return random.Next();
        }
    }

    /// <summary>Plays the match of a log again.</summary>
    public static void Replay(string file) =>
        Console.WriteLine(Play([.. File.ReadLines(file).Select(static line => int.Parse(line.Split(' ')[0], CultureInfo.InvariantCulture))], Console.Out) ?? "No fault");

    public void Dispose() => _match.Dispose();

    /// <summary>Plays a match until its end or its first fault, which it returns.</summary>
    /// <param name="seeds">The seed of the match, followed by those of its steps.</param>
    /// <param name="log">Receives a line for each step.</param>
    private static string? Play(int[] seeds, TextWriter log)
    {
        try
        {
            using var monkey = new Monkey(seeds[0], log);
            foreach (var seed in seeds[1..])
            {
                if (monkey._match.Referee.State == MatchState.Running)
                    monkey.Act(seed);
            }

            monkey.Rest();
            return null;
        }
        catch (Exception fault)
        {
            return fault is IAssertionException ? fault.Message : $"{fault}";
        }
    }

    private static T Pick<T>(Random random, IReadOnlyList<T> things) => things[random.Next(things.Count)];

    private static SceneObject ShowControls(Visitor player) => player.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate());

    private void Act(int seed)
    {
        var random = new Random(seed);
        var number = random.Next(Names.Length);
        _log.Write($"{seed} {Names[number]} ");
        switch (random.Next(50))
        {
            case 0:
                _log.WriteLine("and all others rest");
                Rest();
                break;
            case 1 when FindStanding(number).Exists():
                _log.WriteLine("loses the connection, and comes back");
                _players[number].Side.Run(_views[number].DestroyNow);
                _players[number] = _match.Return(_players[number], Names[number]);
                _views[number] = ShowControls(_players[number]);
                break;
            case < 7 when FindStanding(number) is var player && player.Exists():
                _match.ServerSide.Run(() => Happen(random, player));
                break;
            default:
                _players[number].Side.Run(() => Press(random, _views[number]));
                break;
        }

        _match.Wait(0.05 * random.Next(1, random.Next(4) == 0 ? 30 : 5));
    }

    /// <summary>Uses a control. One time in three, it stays pressed until it is used again.</summary>
    private void Press(Random random, SceneObject view)
    {
        var (input, isHeld) = (Runtime.Current.Get<InputState>(), random.Next(3) == 0);
        var way = new Vector2(random.Next(-LongestWay, LongestWay + 1), random.Next(-LongestWay, LongestWay + 1));
        var manner = isHeld ? "holds" : "presses";
        switch (random.Next(8))
        {
            case < 3 when view.GetComponentsInChildren<UiBehaviour>().Where(static part => part is Joystick or Selectable).ToArray() is { Length: > 0 } controls:
                var (id, control) = (random.Next(1, 3), Pick(random, controls));
                var place = Finger.CenterOf(control);
                _log.WriteLine($"{manner} {control.Name} with finger {id}, {way}");
                input.SetTouch(id, TouchPhase.Ended, place);
                input.SetTouch(id, TouchPhase.Began, place);
                input.SetTouch(id, TouchPhase.Moved, place + way);
                if (!isHeld)
                    input.SetTouch(id, TouchPhase.Ended, place + way);

                break;
            case 3:
                _log.WriteLine($"moves the sticks, {way}");
                input.SetSticks(way / LongestWay, new Vector2(way.Y, -way.X) / LongestWay);
                break;
            case 4:
                input.SetMousePosition(Runtime.Current.Get<Screen>().Size / 2 + 3 * way);
                Use(Pick(random, Enum.GetValues<MouseButton>()), input.SetButton);
                break;
            case 5:
                Use(Pick(random, Enum.GetValues<GamepadButton>()), input.SetButton);
                break;
            default:
                Use(Pick(random, Keys), (key, isDown) => input.SetKey(key, isDown));
                break;
        }

        void Use<T>(T button, Action<T, bool> set)
        {
            _log.WriteLine($"{manner} {typeof(T).Name} {button}");
            set(button, true);
            if (!isHeld)
                set(button, false);
        }
    }

    /// <summary>On the server, lets something happen to a player.</summary>
    private void Happen(Random random, PlayerController player)
    {
        var (health, inventory, movement) = (player.GetComponent<HealthController>()!, player.GetComponent<GameInventoryController>()!, player.GetComponent<MovementController>()!);
        switch (random.Next(8))
        {
            case < 3:
                var skill = Pick(random, GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.FindAll(static skill => skill.Category != SkillCategory.Special));
                _log.WriteLine($"finds {skill.Name}");
                inventory.AddSkill(skill.GetSkillProfile(SkillRarity.Uncommon) ?? skill.GetSkillProfile(SkillRarity.None)!, out _);
                break;
            case 3:
                _log.WriteLine("is stunned");
                inventory.LockInventory(LockOrigin.Stun, GameConstants.TicksPerSecond, int.MaxValue);
                movement.LockMovement(LockOrigin.Stun, GameConstants.TicksPerSecond, int.MaxValue);
                break;
            case 4:
                _log.WriteLine("falls");
                health.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
                break;
            case 5:
                _log.WriteLine("is healed");
                health.Heal(100_000, ChangeHealthOrigin.HealingPool, force: true);
                break;
            case 6:
                // Blindness needs numbers that only its causes know.
                var status = Pick(random, GameCore.Config.Find<StatusSystemConfig>()!.StatusExecutionOrder.Where(static status => status is not BlindStatusBehaviour).ToArray());
                _log.WriteLine($"gets {status.Name}");
                player.GetComponent<StatusSystem>()!.Apply(status, 3 * GameConstants.TicksPerSecond, player.NetId, null, EffectType.None);
                break;
            default:
                _log.WriteLine("comes to the others");
                movement.SyncWarp(new Vector3(random.Next(-3, 4), 0, random.Next(-3, 4)));
                break;
        }
    }

    /// <summary>All players let go of everything, and nothing may stay of what has happened.</summary>
    private void Rest()
    {
        foreach (var player in _players)
            player.Side.Runtime.Get<InputState>().ReleaseAll();

        var left = FindRemains();
        for (var seconds = 0; seconds < LongestEffect && left.Length > 0; seconds++)
        {
            foreach (var number in Enumerable.Range(0, Names.Length))
            {
                if (FindStanding(number) is var player && player.Exists())
                    _match.ServerSide.Run(() => ComeOut(player));
            }

            _match.Wait(1);
            left = FindRemains();
        }

        Assert.True(left.Length == 0, string.Join('\n', left));
    }

    /// <summary>Ends what lasts for as long as its player likes: a barrel, which any damage breaks, and the flight of the ladybug.</summary>
    private static void ComeOut(PlayerController player)
    {
        if (player.GetComponent<VisibilityController>()!.HasType(VisibilityType.Barrel))
            player.GetComponent<HealthController>()!.TakeDamage(1, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);

        SpecialDuels.Land(player);
    }

    /// <summary>Finds a player's animal on the server; null if it is dead or lies on the ground.</summary>
    private PlayerController? FindStanding(int number) =>
        _match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(Names[number]) is var body && body.Exists() && !body.GetComponent<HealthController>()!.IsDead() ? body.GetComponent<PlayerController>() : null;

    /// <summary>Lists how the players differ from their state at the start, on all sides, and what their clients believe otherwise than the server.</summary>
    private string[] FindRemains() => _match.Referee.State != MatchState.Running ? [] :
    [
        .. from number in Enumerable.Range(0, Names.Length)
           let player = FindStanding(number)
           where player.Exists()
           from side in _match.Sides
           where side.TryFind(player).Exists() || side == _players[number].Side
           let state = Describe(side, player)
           where state != _atRest[number]
           select $"{Names[number]} on {(side == _match.ServerSide ? "the server" : side == _players[number].Side ? "the own client" : "another client")}: {state}\ninstead of {_atRest[number]}",

        // Only yes and no must agree: each side counts for itself, and clients know more of what they show.
        .. from number in Enumerable.Range(0, Names.Length)
           where FindStanding(number).Exists() && _players[number].Own.Exists()
           from difference in _knowledge.FindDifferences(_match, _players[number])
           where bool.TryParse(difference.Value.Split(' ')[0], out _) && !_usual.Contains(difference.Key)
           select $"{Names[number]}, {difference.Key}: {difference.Value}",
    ];

    /// <summary>Describes a player as one side of the match sees it.</summary>
    private static string Describe(MatchSide side, PlayerController player) => side.TryFind(player) is var seen && seen.Exists()
        ? side.Run(() => $"{SpecialMatch.DescribeHere(seen)}, at its place {Vector3.Distance(seen.Transform.Position, player.Transform.Position) < 0.2f}")
        : "not there";
}
