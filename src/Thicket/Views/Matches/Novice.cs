/*
 * Decides each frame which keys the player holds, going by the state of the running match. Update
 * serves Whim first, which replaces all play. Otherwise it taps at most one key, for a med-kit or
 * a weapon, and then walks to what FindGoal chooses. Walk turns that goal into the four movement
 * keys, after Through has put the passages of the arena in between. The timer and the count of
 * taps are shared by all tapped keys.
 */
using System.Numerics;
using Engine.Input;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Thicket.Views;

/// <summary>Plays the first match with the keyboard, like a new player who follows the instructions.</summary>
internal sealed partial class Novice : Behaviour
{
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const float ArrivalDistance = 0.6f;
    private const float FightDistance = 4.5f;
    private const float SecondsBetweenTaps = 0.25f;

    /// <summary>The passages between the parts of the arena, from south to north.</summary>
    private static readonly (float Border, Vector2 Before, Vector2 Behind)[] Gates = [(-7.6f, new(0, -9.6f), new(0, -5)), (2.6f, new(0, 0), new(0, 6))];

    private static readonly (Key Key, Vector2 Way)[] Keys = [(Key.W, Vector2.UnitY), (Key.S, -Vector2.UnitY), (Key.D, Vector2.UnitX), (Key.A, -Vector2.UnitX)];
    private static readonly Key[] Weapons = [Key.Digit1, Key.Digit2, Key.Digit3];

    /// <summary>Length of a cycle in which a slow player first walks and then looks around.</summary>
    private const float SecondsToLookAround = 4;

    private float _sinceTap;
    private int _taps;

    /// <summary>Returns a place to go to instead of playing, or none to stand still.</summary>
    public Func<Vector2?>? Whim { get; set; }

    /// <summary>Whether the player knows how to use med-kits.</summary>
    public bool MayHeal { get; set; } = true;

    /// <summary>Factor by which the player takes longer for everything. The player also shoots more rarely by this factor.</summary>
    public float Slowness { get; set; } = 1;

    private static IEnumerable<SceneObject> Enemies => GameCore.MatchReferee!.PlayersCollection is var players ? players.GuardsInGame.Concat(players.BotsInGame) : [];

    protected override void Update()
    {
        var player = MainPlayer?.Behaviour;
        if (!player.Exists() || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        var place = player.Transform.Position.ToVector2();
        if (Whim != null)
        {
            Walk(place, Whim());
            return;
        }

        var inventory = player.GetComponent<GameInventoryController>()!;
        // MinBy gives null when no enemy is alive, which the Exists checks further on allow for.
        var enemy = Enemies.Where(static enemy => enemy.Exists() && enemy.GetComponent<HealthController>() is { } health && !health.IsDead()).MinBy(enemy => DistanceTo(place, enemy));
        // Healing goes before fighting. Weapons are used from 6.5 away, while the player still
        // closes in to 4.5. Each weapon gets two taps in a row: counts 0 and 1 give Digit1, 2 and
        // 3 give Digit2.
        if (MayHeal && inventory.GetAnySkillProfile(SkillCategory.MedKit) != null && player.GetComponent<HealthController>()!.CurrentHealthPercent < 0.5f)
            Tap(Key.H);
        else if (enemy.Exists() && DistanceTo(place, enemy) < FightDistance + 2)
            Tap(Weapons[_taps / 2 % Weapons.Length]);

        Walk(place, FindGoal(place, inventory, player.GetComponent<HealthController>()!, enemy));
    }

    private static float DistanceTo(Vector2 place, SceneObject thing) => Vector2.Distance(place, thing.Transform.Position.ToVector2());

    private static Vector2? FindGoal(Vector2 place, GameInventoryController inventory, HealthController health, SceneObject? enemy)
    {
        // Med-kits are wanted only below half health, weapons at any health, and both need a free
        // slot. The nearest wanted drop goes before the enemy, however far away it is.
        var wanted = Runtime.Current.Scenes.FindAll<DroppableController>()
            .Where(drop => drop.SkillProfile is { } skill && (skill.Category == SkillCategory.MedKit ? health.CurrentHealthPercent < 0.5f : skill.Category.IsWeaponSkill()) && inventory.HasFreeSlotOfCategory(skill.Category))
            .MinBy(drop => DistanceTo(place, drop.SceneObject));
        if (wanted.Exists())
            return wanted.Transform.Position.ToVector2();

        // Null makes Walk stand still, so the player stops once the enemy is near enough.
        if (enemy.Exists())
            return DistanceTo(place, enemy) > FightDistance ? enemy.Transform.Position.ToVector2() : null;

        return new Vector2(0, 10);
    }

    private void Walk(Vector2 place, Vector2? goal)
    {
        var way = goal is { } target ? Through(place, target) - place : default;
        // With Slowness 2 the player walks during the first 2 of every 4 seconds. With 1 the
        // remainder never exceeds 4, so there is no pause. A missing goal gives a zero way, which
        // counts as arrived.
        var isThere = way.Length() < ArrivalDistance || Runtime.Current.Time.Now % SecondsToLookAround > SecondsToLookAround / Slowness;
        // Sets all four keys, so that old ones are released. The limit is close to the cosine of
        // 67.5 degrees: 30 degrees off north towards east gives 0.5 for D and holds W and D, while
        // 20 degrees gives 0.34 and holds W alone. A zero way is never normalized, because isThere
        // is tested first.
        foreach (var (key, direction) in Keys)
            Input.SetKey(key, !isThere && Vector2.Dot(Vector2.Normalize(way), direction) > 0.38f);
    }

    /// <summary>Returns the next passage on the way. Without one, returns the goal.</summary>
    private static Vector2 Through(Vector2 place, Vector2 goal)
    {
        // On the way south the gates come in reverse order, and Before and Behind swap their
        // roles.
        foreach (var (border, before, behind) in place.Y < goal.Y ? Gates : Gates.Reverse())
        {
            // From (5, -12) to (0, 10) this gives (0, -9.6), and (0, -5) once X is within 1 of the
            // middle. The margin matches Walk, which stops at ArrivalDistance from its target.
            // Without it the player would halt at the passage for good.
            if (place.Y < goal.Y && place.Y < behind.Y - ArrivalDistance && goal.Y > border)
                return MathF.Abs(place.X) > 1 && place.Y < border ? before : behind;

            if (place.Y > goal.Y && place.Y > before.Y + ArrivalDistance && goal.Y < border)
                return MathF.Abs(place.X) > 1 && place.Y > border ? behind : before;
        }

        return goal;
    }

    private void Tap(Key key)
    {
        _sinceTap += Runtime.Current.Time.Delta;
        // The key is up first and then held for the last 0.125 seconds: from 0.125 to 0.25 with
        // Slowness 1, from 0.375 to 0.5 with 2.
        Input.SetKey(key, _sinceTap > SecondsBetweenTaps * (Slowness - 0.5f));
        if (_sinceTap < SecondsBetweenTaps * Slowness)
            return;

        Input.SetKey(key, false);
        _sinceTap = 0;
        _taps++;
    }
}
