/*
 * Tests how obstacles affect the specials of all animals. Load pairs each animal with a passive
 * fox, and each round of Play heals the pairs, moves them to new places with a wanted cover,
 * triggers the specials and watches the foxes for a while. Place draws random spots until
 * FindCover reports the wanted kind, and the Pair counts uses and hits under the kind that was
 * really found. Work on players runs inside OnServer, between the ticks that let the match go on.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Platform.Geometry;

namespace Benchmarks.Match;

/// <summary>Lets all animals use their specials on somebody who stands free, beside an obstacle or behind one, all over the island.</summary>
/// <remarks>Prints how often they hit from each kind of place, and lists who stays in an obstacle.</remarks>
internal sealed class Walls : IDisposable
{
    private const int Rows = 7;
    private const float RowDistance = 36;
    /// <summary>
    /// With a target up to 3.5 farther away, nobody is placed more than 13.5 from the center along
    /// an axis, which leaves at least 9 between neighbouring cells.
    /// </summary>
    private const float FarthestFromCenter = 10;
    private const float BodyRadius = 0.45f;
    private const int MostAttempts = 4000;
    private const int TicksOfSpecial = 90;
    private const int TicksToRecover = 60;

    private readonly SpecialMatch _match = SpecialMatch.InTheOpen(
        nameof(CharacterEnum.Fox), host: false, static rules => rules.MaxOnGroundTimeInSeconds = 60, new Vector3(0, 0, -120), new Vector3(5, 0, -120));

    private readonly RandomSource _random = new(5);
    private readonly List<Pair> _pairs = [];

    /// <summary>
    /// The numeric values matter: Play casts round % 5 to this type, and Pair uses them as indexes.
    /// A further kind also needs a change of that 5.
    /// </summary>
    private enum Cover
    {
        None,
        /// <summary>
        /// Nothing is in the way, but an obstacle is within two body radii of the target.
        /// </summary>
        Beside,
        /// <summary>
        /// One or two of the three rays from body to body are blocked.
        /// </summary>
        Half,
        /// <summary>
        /// All three rays are blocked, but the middle one only by something outside ObstacleMask.
        /// </summary>
        Prop,
        Wall,
    }

    private static PhysicsWorld Physics => Runtime.Current.Get<PhysicsWorld>();

    public static void Run(int rounds)
    {
        using var walls = new Walls();
        walls.Load();
        for (var round = 0; round < rounds; round++)
            walls.Play(round);

        Console.WriteLine($"{"hits",-14}{"free",10}{"beside one",12}{"half behind",12}{"behind props",14}{"behind walls",14}");
        foreach (var pair in walls._pairs)
            Console.WriteLine($"{pair.Name,-14}{pair.Share(Cover.None),10}{pair.Share(Cover.Beside),12}{pair.Share(Cover.Half),12}{pair.Share(Cover.Prop),14}{pair.Share(Cover.Wall),14}");
    }

    public void Dispose() => _match.Dispose();

    private void Load()
    {
        _match.World.ExpectsErrors = true;
        var islands = _match.World.Sides.ConvertAll(static side => side.Run(static () => Runtime.Current.Scenes.Load("Island")));
        while (islands.Exists(static island => !island.IsDone))
        {
            // Sections are read on other threads, which takes real time.
            Thread.Sleep(1);
            _match.World.Ticks(1);
        }

        foreach (var animal in Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None))
        {
            if (animal != CharacterEnum.Fox)
                _match.World.Register($"{animal}Controller");

            // The count before adding is the pair's index, so the cells match the numbering in
            // Play's first round.
            var place = CenterOf(_pairs.Count);
            _pairs.Add(new Pair($"{animal}", _match.Join($"{animal}Controller", place), _match.Join("FoxController", place + 3 * Vector3.UnitX)));
        }
    }

    private void Play(int round)
    {
        _match.OnServer(() =>
        {
            foreach (var (number, pair) in _pairs.Index())
            {
                pair.Recover();
                // Each round moves a pair on by three cells and to the next kind of cover. Pair 2
                // in round 4 gets cell 14 and Cover.Wall.
                Place(pair, CenterOf(number + round * 3), (Cover)(round % 5));
            }
        });
        // Gives the warps some ticks to take effect before the specials start.
        _match.World.Ticks(25);
        _match.OnServer(() => _pairs.ForEach(static pair => pair.Begin()));
        _match.World.Ticks(TicksOfSpecial, () => _match.OnServer(() => _pairs.ForEach(static pair => pair.Look())));
        _match.OnServer(() => _pairs.ForEach(static pair => pair.End()));
        _match.World.Ticks(TicksToRecover);
        _match.OnServer(() =>
        {
            foreach (var pair in _pairs)
            {
                foreach (var player in (PlayerController[])[pair.Animal, pair.Foe])
                {
                    // Half the body radius is stricter than the check for placing, so somebody who
                    // merely leans against an obstacle is not reported.
                    if (!player.GetComponent<HealthController>()!.IsDead() && Touches(player.Transform.Position, BodyRadius / 2))
                        Console.WriteLine($"{player.Name} stays in an obstacle at {player.Transform.Position}, after the special of {pair.Name} at {pair.Start}");
                }
            }
        });
    }

    /// <summary>
    /// Numbers the cells of a square grid around the origin, row by row, and starts again after 49.
    /// Cell 10 is in column 3 and row 1, which gives (0, 0, -72).
    /// </summary>
    private static Vector3 CenterOf(int cell) => RowDistance * new Vector3(cell % Rows - Rows / 2, 0, cell / Rows % Rows - Rows / 2);

    /// <summary>Finds two places near a point with the wanted cover between them, or else without any.</summary>
    private void Place(Pair pair, Vector3 center, Cover wanted)
    {
        for (var attempt = 0; ; attempt++)
        {
            var start = center + new Vector3(Draw(-FarthestFromCenter, FarthestFromCenter), 0, Draw(-FarthestFromCenter, FarthestFromCenter));
            var ahead = Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(Draw(0, 360)));
            var target = start + ahead * Draw(1.1f, 3.5f);
            // Both places must be free however long it takes. Only the wish for a certain cover is
            // given up after MostAttempts.
            if (!IsFree(start) || !IsFree(target) || (FindCover(start, target, ahead) != wanted && attempt < MostAttempts))
                continue;

            // Determines the cover again, because after giving up it can differ from the wanted
            // one.
            pair.Face(start, target, FindCover(start, target, ahead));
            return;
        }
    }

    /// <summary>
    /// Divides the range into 10,000 steps: a draw of 5000 between 1.1 and 3.5 gives 2.3.
    /// </summary>
    private float Draw(float least, float most) => least + (most - least) * _random.Next(10_000) / 10_000f;

    private static bool IsFree(Vector3 place) =>
        PhysicsHelper.IsPointInNavMesh(place) && !ArenaRoot.FloorAt(place.ToVector2()).IsWater() && !Touches(place, BodyRadius);

    /// <summary>
    /// The sphere's center is half a unit above the place, so with a body's radius it ends 0.05
    /// above it and does not touch level ground.
    /// </summary>
    private static bool Touches(Vector3 place, float radius) => Physics.CheckSphere(place + Vector3.UnitY / 2, radius, GameplayHelper.ObstacleHitMask, TriggerQuery.Ignore);

    private static Cover FindCover(Vector3 start, Vector3 target, Vector3 ahead)
    {
        // Points sideways by one body radius, so that the three parallel rays run along both edges
        // and the middle of a body.
        var aside = BodyRadius * Vector3.Cross(Vector3.UnitY, ahead);
        var covered = 0;
        foreach (var side in (Vector3[])[-aside, Vector3.Zero, aside])
            covered += IsCovered(side, GameplayHelper.ObstacleHitMask) ? 1 : 0;

        return covered switch
        {
            0 => Touches(target, 2 * BodyRadius) ? Cover.Beside : Cover.None,
            < 3 => Cover.Half,
            _ => IsCovered(Vector3.Zero, GameplayHelper.ObstacleMask) ? Cover.Wall : Cover.Prop,
        };

        bool IsCovered(Vector3 side, int mask) => Physics.Raycast(start + side, target - start, Vector3.Distance(start, target), mask, TriggerQuery.Ignore);
    }

    /// <summary>An animal, and a fox that does nothing.</summary>
    private sealed class Pair
    {
        private readonly int[] _uses = new int[Enum.GetValues<Cover>().Length];
        private readonly int[] _hits = new int[Enum.GetValues<Cover>().Length];
        private Cover _cover;
        private bool _isHit;
        private bool _isUsed;

        public Pair(string name, PlayerController animal, PlayerController foe)
        {
            (Name, Animal, Foe) = (name, animal, foe);
            // Damage without an existing attacker does not count as a hit. Begin clears what
            // happened before the special.
            foe.GetComponent<HealthController>()!.OnTookDamage += (_, attacker, _) => _isHit |= attacker.Exists();
        }

        public string Name { get; }
        public PlayerController Animal { get; }
        public PlayerController Foe { get; }
        public Vector3 Start { get; private set; }

        public string Share(Cover cover) => $"{_hits[(int)cover]}/{_uses[(int)cover]}";

        public void Recover()
        {
            foreach (var health in (HealthController[])[Animal.GetComponent<HealthController>()!, Foe.GetComponent<HealthController>()!])
            {
                // Somebody knocked down is revived first, then healed like the others.
                if (health.IsOnGround)
                    health.Revive(null);

                health.Heal(100_000, ChangeHealthOrigin.HealingPool, force: true);
            }
        }

        public void Face(Vector3 start, Vector3 target, Cover cover)
        {
            (Start, _cover) = (start, cover);
            Animal.GetComponent<MovementController>()!.SyncWarp(start);
            Foe.GetComponent<MovementController>()!.SyncWarp(target);
        }

        /// <summary>
        /// Use tells whether the input was accepted; a rejected one leaves _isUsed false.
        /// </summary>
        public void Begin() => (_isHit, _isUsed) = (false, Use());

        /// <summary>
        /// Some specials hold the foe without hurting it at once, so locked movement counts as a
        /// hit too.
        /// </summary>
        public void Look() => _isHit |= Foe.GetComponent<MovementController>() is { IsLocked: true };

        public void End()
        {
            // A special that was not accepted changes neither number, so the shares cover real
            // uses only.
            _uses[(int)_cover] += _isUsed ? 1 : 0;
            _hits[(int)_cover] += _isUsed && _isHit ? 1 : 0;

            // The ladybug stays in the air until its player uses the special again.
            if (Name == nameof(CharacterEnum.Ladybug) && Animal.GetComponent<MovementController>() is { } movement && movement.Speed > movement.RawSpeed)
                Use();
        }

        /// <summary>Uses the special as far as the foe is away, if its player can choose this.</summary>
        private bool Use()
        {
            var inventory = Animal.GetComponent<GameInventoryController>()!;
            // Without this, a cooldown left from the previous round could block the special.
            inventory.ResetCooldown(InventorySlotType.Special);
            var way = (Foe.Transform.Position - Animal.Transform.Position).ToVector2();
            var range = inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData.Get<float>(NetworkDataType.Range);
            // Dividing by the larger of range and distance keeps the vector's length at 1 or less:
            // with a range of 6, a foe 3 away gives 0.5, and one 8 away gives 1.
            return Animal.GetComponent<GameInputController>()!.AddInput(
                new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, way / MathF.Max(range, way.Length())), sendToServer: true, serverValidation: false);
        }
    }
}
