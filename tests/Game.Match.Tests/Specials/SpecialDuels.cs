using System.Numerics;
using Engine.Navigation;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Game.Match.Tests.Specials;

/// <summary>All animals in one match. In each round, each of them meets another one, and both use their specials on each other.</summary>
internal sealed class SpecialDuels : IDisposable
{
    /// <summary>The distance between two pairs, out of reach of the others' specials.</summary>
    private const float Apart = 34;

    private const float Near = 2.5f;
    private const float Far = 16;

    /// <summary>The ticks after which even a slow poison has ended.</summary>
    private const int LongestEffect = 400;

    private static readonly Vector3 Bench = new(0, 0, -90);

    private readonly SpecialMatch _match;
    private readonly PlayerController[] _animals;
    private readonly Dictionary<PlayerController, string> _atRest;

    public SpecialDuels()
    {
        // A fox of each side stays on the bench, so that a knocked-down mate can be helped up.
        _match = SpecialMatch.InTheOpen(nameof(CharacterEnum.Fox), host: false, static rules => rules.MaxOnGroundTimeInSeconds = 60, Bench, Bench + 5 * Vector3.UnitX);
        _animals =
        [
            _match.Animal, .. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.Fox).Select(animal =>
            {
                _match.World.Register($"{animal}Controller");
                return _match.Join($"{animal}Controller", default);
            }),
        ];
        _match.OnServer(static () =>
        {
            var ground = new NavigationMeshBuilder();
            ground.AddGround(new Vector2(-120, -120), new Vector2(120, 120));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
        });
        foreach (var side in _match.World.Sides)
            side.Run(static () => GameCore.Config.Find<TeamData>()!.MaxReviveCount = int.MaxValue);

        _match.World.ExpectsErrors = true;
        Pair(0, Far);
        _match.World.Ticks(60);
        _atRest = _animals.ToDictionary(static animal => animal, Describe);
    }

    public int Rounds => _animals.Length - 1;

    /// <summary>Plays a round, and returns what is left of it when all specials and their effects have ended.</summary>
    /// <param name="round">The number of the round, which decides who meets whom.</param>
    /// <param name="lead">The ticks by which the first one of each pair begins before the second one; negative if the second one begins.</param>
    /// <param name="fall">The tick in which one of each pair is knocked down; null for none.</param>
    /// <param name="isFirstFalling">Whether it is the first one of the pair.</param>
    public List<string> Play(int round, int lead, int? fall = null, bool isFirstFalling = false)
    {
        var pairs = Pair(round, Near);
        var errors = _match.World.Errors.Count();
        _match.World.Ticks(10);
        for (var tick = 0; tick <= Math.Max(Math.Abs(lead), fall ?? 0); tick++)
        {
            _match.OnServer(() =>
            {
                foreach (var (first, second) in pairs)
                {
                    if (tick == Math.Max(-lead, 0))
                        Use(first, second);
                    if (tick == Math.Max(lead, 0))
                        Use(second, first);
                    if (tick == fall)
                        StrikeDown(isFirstFalling ? first : second);
                }
            });
            _match.World.Ticks(1);
        }

        _match.World.Ticks(60);
        _match.OnServer(() => Array.ForEach(_animals, HelpUp));
        _match.World.Ticks(140);

        // Away from traps and turrets, which stay where they are.
        Pair(round, Far, aside: Apart / 2);
        for (var left = LongestEffect; left > 0 && _animals.Any(animal => Describe(animal) != _atRest[animal]); left -= 40)
        {
            _match.OnServer(() => Array.ForEach(_animals, Land));
            _match.World.Ticks(40);
        }

        return
        [
            .. from pair in pairs
               from animal in (PlayerController[])[pair.First, pair.Second]
               let state = Describe(animal)
               where state != _atRest[animal]
               select $"{pair.First.Name} and {pair.Second.Name}, lead {lead}, fall {fall} {isFirstFalling}: {state}\ninstead of\n{_atRest[animal]}",
            .. _match.World.Errors.Skip(errors).Select(error => $"round {round}, lead {lead}, fall {fall} {isFirstFalling}: {error}"),
        ];
    }

    public void Dispose() => _match.Dispose();

    /// <summary>The state of an animal on all sides, and whether each side shows it at its place.</summary>
    private string Describe(PlayerController animal) =>
        $"{_match.Describe(animal)}\nseen at its place {_match.World.Sides.All(side => Vector3.Distance(side.Find(animal).Transform.Position, animal.Transform.Position) < 0.2f)}";

    /// <summary>Lets each animal face another one. Every two of them meet in one of the rounds.</summary>
    private (PlayerController First, PlayerController Second)[] Pair(int round, float distance, float aside = 0)
    {
        var others = _animals.Length - 1;
        (PlayerController First, PlayerController Second)[] pairs =
        [
            (_animals[^1], _animals[round % others]),
            .. Enumerable.Range(1, _animals.Length / 2 - 1).Select(step => (_animals[(round + step) % others], _animals[(round - step + others) % others])),
        ];
        PlayerController[] firsts = [_match.Foes[0].GetComponent<PlayerController>()!, .. pairs.Select(static pair => pair.First)];
        PlayerController[] seconds = [_match.Foes[1].GetComponent<PlayerController>()!, .. pairs.Select(static pair => pair.Second)];
        foreach (var side in _match.World.Sides)
        {
            side.Run(() =>
            {
                var teams = GameCore.TeamManager!;
                teams.SetTeamSize(firsts.Length);
                foreach (var animal in firsts.Concat(seconds))
                    teams.RemovePlayer(animal.NetId);
                foreach (var animal in firsts)
                    teams.AddPlayer("firsts", animal.NetId);
                foreach (var animal in seconds)
                    teams.AddPlayer("seconds", animal.NetId);
            });
        }

        _match.OnServer(() =>
        {
            Array.ForEach(_animals, static animal => animal.GetComponent<HealthController>()!.Heal(100_000, ChangeHealthOrigin.HealingPool, force: true));
            foreach (var (number, (first, second)) in pairs.Index())
            {
                var place = Apart * new Vector3(number % 5 - 2, 0, number / 5 - 2) + aside * Vector3.UnitZ;
                first.GetComponent<MovementController>()!.SyncWarp(place);
                second.GetComponent<MovementController>()!.SyncWarp(place + distance * Vector3.UnitX);
            }
        });
        return pairs;
    }

    private static void Use(PlayerController animal, PlayerController target)
    {
        animal.GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special);
        var way = target.Transform.Position - animal.Transform.Position;
        var direction = new Vector2(way.X, way.Z);
        animal.GetComponent<GameInputController>()!.AddInput(
            new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, direction == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(direction)), sendToServer: true, serverValidation: false);
    }

    /// <summary>Knocks an animal down. The first damage may only destroy its vehicle.</summary>
    private static void StrikeDown(PlayerController animal)
    {
        for (var blows = 0; blows < 2; blows++)
            animal.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
    }

    private static void HelpUp(PlayerController animal)
    {
        if (animal.GetComponent<HealthController>() is { IsOnGround: true } health)
            health.Revive(null);
    }

    /// <summary>The ladybug stays in the air until its player uses the special again.</summary>
    public static void Land(PlayerController animal)
    {
        if (animal.Name.StartsWith(nameof(CharacterEnum.Ladybug), StringComparison.Ordinal) && animal.GetComponent<MovementController>() is { } movement && movement.Speed > movement.RawSpeed)
            Use(animal, animal);
    }
}
