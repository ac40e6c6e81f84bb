/*
 * Controls one character of a running match the way a beginner would. The owner calls Act once per
 * tick: it moves the body along its current path, and every few ticks it first lets Think heal,
 * choose an enemy, attack and hand over to Walk, which picks the next target of the path.
 * Decisions are kept between calls in the chosen enemy, the path's target, and the ends of rests
 * and detours, which are counted in calls of Act. The sight, fire and item searches read the state
 * of the match through global objects, so a match must be running.
 */
using System.Numerics;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Benchmarks.Match;

/// <summary>The behaviour of a simple player.</summary>
internal enum Manner
{
    /// <summary>Always looks for weapons and enemies.</summary>
    Eager,

    /// <summary>As <see cref="Eager"/>, but when badly hurt, flees from visible enemies and looks for med-kits.</summary>
    Careful,

    /// <summary>Uses no weapon, and only avoids the fire.</summary>
    Peaceful,

    /// <summary>Behaves like a new player: walks around, stops to read and look, and reacts only to what is visible.</summary>
    Curious,
}

/// <summary>Plays as simply as a new player: fetches a weapon, runs straight at visible enemies, and uses everything that is ready.</summary>
internal sealed class SimplePlayer
{
    private const float Sight = 13;
    private const float WayToThings = 30;
    private const float CloseEnough = 3;
    private const float Hurt = 0.5f;
    /// <summary>
    /// Below this, a careful player is afraid. It is lower than the limit for healing, so a med-kit
    /// in the inventory is used before the player begins to flee.
    /// </summary>
    private const float BadlyHurt = 0.35f;
    private const float FlightDistance = 10;
    /// <summary>
    /// Counts the outermost strip of the safe area as burning, so the player leaves it before the
    /// fire arrives.
    /// </summary>
    private const float SafeBorder = 3;
    private const int TicksBetweenThoughts = 6;
    private const int ShortestStroll = 7;
    private const int LongestStroll = 15;
    private const int LongestRest = 4 * GameConstants.TicksPerSecond;
    private const int TicksToLookAround = 5 * GameConstants.TicksPerSecond;
    private const int TicksToNoticeStanding = 2 * GameConstants.TicksPerSecond;
    private const int TicksOfDetour = GameConstants.TicksPerSecond;
    private const float LeastProgress = 0.5f;
    private const float DetourRadius = 6;

    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private readonly SceneObject _body;
    private readonly PathFindingController _path;
    private readonly Random _random;
    private readonly Manner _manner;
    private SceneObject? _enemy;
    private float _heading;
    /// <summary>
    /// The tick at which the current rest ends. Only the curious manner sets it above 0, so the
    /// others never rest.
    /// </summary>
    private int _restsUntil;
    /// <summary>
    /// Grows only while the character can act, so rests and detours do not run out while it is
    /// dead.
    /// </summary>
    private int _ticks;
    private Vector3 _lastPlace;
    private int _lastProgress;
    private int _detourUntil;

    /// <param name="body">The character to control, of a bot or a player.</param>
    /// <param name="random">Decides which buttons the player taps.</param>
    /// <param name="manner">The player's behaviour.</param>
    public SimplePlayer(SceneObject body, Random random, Manner manner = Manner.Eager)
    {
        (_body, _random, _manner) = (body, random, manner);
        (_heading, _restsUntil) = (random.NextSingle() * MathF.Tau, manner == Manner.Curious ? TicksToLookAround : 0);
        // Otherwise the bot's own mind would go on giving orders to the same body.
        if (body.GetComponent<PlayerBotController>() is { } mind)
            mind.Destroy();

        _path = body.GetOrAddComponent<PathFindingController>();
    }

    public PlayerController Player => _body.GetComponent<PlayerController>()!;

    /// <summary>
    /// The check for existence comes first, because a body that has been removed has no health to
    /// ask for and counts as dead.
    /// </summary>
    public bool IsAlive => _body.Exists() && !_body.GetComponent<HealthController>()!.IsReallyDead();

    /// <summary>Whether the player sees an animal to fight; guards do not count.</summary>
    public bool HasCompany => Company.Any();

    /// <summary>The animals that the player sees.</summary>
    public IEnumerable<SceneObject> Company => FindOthers(GameCore.MatchReferee!.PlayersCollection.AllInGamePlayers);

    public void Act()
    {
        var health = _body.GetComponent<HealthController>()!;
        if (health.IsDead() || _body.GetComponent<MovementController>() is not { } movement)
            return;

        // Thinks on the first call and then on every sixth. In between, the enemy and the target
        // stay as they were, so both can be up to five ticks old.
        if (_ticks++ % TicksBetweenThoughts == 0)
            Think(health);

        // A resting player keeps the path and only sends no moves, so the walk begins by itself
        // when the rest ends.
        if (!IsResting && _path.HasPath && _path.GetMoveDirection() is var direction && direction != Vector2.Zero)
            movement.Move(new MoveGameInput(direction, GameCore.Tick));
    }

    private void Think(HealthController health)
    {
        var input = _body.GetComponent<GameInputController>()!;
        var inventory = _body.GetComponent<GameInventoryController>()!;
        if (health.CurrentHealthPercent < Hurt && inventory.GetAnySkillProfile(SkillCategory.MedKit) is { } kit)
            input.AddInput(new HealGameInput(kit.Slot, GameCore.Tick), sendToServer: true, serverValidation: false);

        // Must come before the attack and the walk, which both rely on this enemy, as does the
        // test for resting.
        _enemy = FindEnemy();
        var ready = IsPeaceful ? [] : Array.FindAll(Weapons, inventory.CanUseSkill);
        if (_enemy.Exists() && ready.Length > 0 && GameCore.MatchReferee!.TicksSinceMatchStarted > GameConstants.BotTicksWithoutAttack)
        {
            // Picks one ready weapon blindly, as a beginner taps any button. If that one does not
            // reach the enemy, there is no shot until the next thought, even if another would
            // reach.
            var slot = ready[_random.Next(ready.Length)];
            if (Vector3.Distance(_enemy.Transform.Position, Place) < inventory.GetSkillInSlot(slot)!.SkillData.Get<float>(NetworkDataType.Range))
                input.AddAutoAimInput(slot, out _);
        }

        Walk(inventory, isAfraid: _manner == Manner.Careful && health.CurrentHealthPercent < BadlyHurt);
    }

    private Vector3 Place => _body.Transform.Position;

    private bool IsPeaceful => _manner == Manner.Peaceful;

    private bool IsResting => _ticks < _restsUntil && !_enemy.Exists() && !Burns(Place);

    /// <summary>
    /// The order of the branches is the order of importance: leave the fire, fetch a med-kit when
    /// afraid, flee, chase an enemy if armed, and fetch things. Only then does a current path or
    /// rest go on undisturbed, and a new walk starts when there is neither. Close to the enemy, the
    /// target is a random step of up to 3 along each axis, so the player keeps moving instead of
    /// standing still.
    /// </summary>
    private void Walk(GameInventoryController inventory, bool isAfraid)
    {
        // Asked first, because any branch below could replace the target of the detour and lead
        // back to the obstacle.
        if (IsOnDetour())
            return;

        var zone = GameCore.Instance!.RedZoneHolder;
        // A target outside the fire is kept, since a new random one at each thought would make the
        // player run to and fro in the fire.
        if (Burns(Place))
        {
            // The centre of the safe area itself may be inside a rock or a lake.
            if (!_path.HasPath || Burns(_path.TargetPosition))
                _path.SetTarget(PhysicsHelper.GetRandomPointInPlane(zone.GetSafePosition(), zone.GetSafeRadius() * 0.5f, GameCore.GameRandom));
        }
        else if (isAfraid && FindThing(inventory, onlyMedKits: true) is { } kit)
            _path.SetTarget(kit);
        else if (isAfraid && _enemy.Exists())
            Flee(_enemy.Transform.Position);
        else if (_enemy.Exists() && inventory.GetWeaponsCount() > 0)
            _path.SetTarget(Vector3.Distance(_enemy.Transform.Position, Place) > CloseEnough ? _enemy.Transform.Position : Place + new Vector3(_random.Next(-3, 4), 0, _random.Next(-3, 4)));
        else if (FindThing(inventory) is { } thing)
            _path.SetTarget(thing);
        else if (_path.HasPath || IsResting)
            return;
        else if (_manner == Manner.Curious)
            Stroll();
        else
            _path.SetTarget(PhysicsHelper.GetRandomPointInPlane(zone.GetSafePosition(), zone.GetSafeRadius() * 0.7f, GameCore.GameRandom));
    }

    private void Flee(Vector3 danger)
    {
        // Goes 10 straight away from the danger: from (0, 0, 0) with an enemy at (5, 0, 0) to
        // (-10, 0, 0). The small offset gives a direction even if both stand on the same spot,
        // where normalizing a zero vector would yield NaN.
        var place = Place + Vector3.Normalize(Place - danger + new Vector3(0.01f, 0, 0)) * FlightDistance;
        var zone = GameCore.Instance!.RedZoneHolder;
        _path.SetTarget(Burns(place) ? Vector3.Lerp(Place, zone.GetSafePosition(), 0.5f) : PhysicsHelper.GetRandomPointInPlane(place, CloseEnough, GameCore.GameRandom));
    }

    /// <summary>Whether the player walks around an obstacle, after it has blocked the way for a moment.</summary>
    private bool IsOnDetour()
    {
        // Moving more than 0.5 from the noted place restarts the clock, and so does having no
        // reason to move. Without this, a rest would count as being stuck.
        if (Vector3.Distance(Place, _lastPlace) > LeastProgress || !_path.HasPath || IsResting)
            (_lastPlace, _lastProgress) = (Place, _ticks);
        else if (_ticks - _lastProgress > TicksToNoticeStanding)
        {
            _path.SetTarget(PhysicsHelper.GetRandomPointInPlane(Place, DetourRadius, GameCore.GameRandom));
            (_detourUntil, _lastProgress) = (_ticks + TicksOfDetour, _ticks);
        }

        return _ticks < _detourUntil;
    }

    /// <summary>Walks on in about the same direction, after a look around.</summary>
    private void Stroll()
    {
        // The rest comes before the walk: the target is set below at once, but Act does not move
        // until this tick.
        _restsUntil = _ticks + _random.Next(LongestRest);
        // Turns by at most 1 radian, about 57 degrees, to either side.
        _heading += _random.NextSingle() * 2 - 1;
        var place = Place + new Vector3(MathF.Cos(_heading), 0, MathF.Sin(_heading)) * _random.Next(ShortestStroll, LongestStroll);
        // A place in the fire or off the walkable ground is dropped, and the heading turns by
        // about 115 degrees, so that the next attempt tries elsewhere.
        if (!Burns(place) && PhysicsHelper.IsPointInNavMesh(place))
            _path.SetTarget(place);
        else
            _heading += 2;
    }

    /// <summary>
    /// Includes guards, unlike Company, so the player can fight a guard while having no company.
    /// Null if nobody is in sight.
    /// </summary>
    private SceneObject? FindEnemy()
    {
        var players = GameCore.MatchReferee!.PlayersCollection;
        return IsPeaceful ? null : FindOthers(players.AllInGamePlayers.Concat(players.GuardsInGame)).MinBy(other => Vector3.Distance(other.Transform.Position, Place));
    }

    private IEnumerable<SceneObject> FindOthers(IEnumerable<SceneObject> players) => players.Where(other => other != _body && other.ActiveSelf
        && Vector3.Distance(other.Transform.Position, Place) < Sight
        && !other.GetComponent<HealthController>()!.IsDead()
        && !GameCore.Instance!.RefereeHolder.IsSameTeam(Player.NetId, other.GetComponent<PlayerController>()!.NetId, strongOnly: false)
        && other.GetComponent<VisibilityController>()!.IsVisibleBy(_body.GetComponent<VisibilityController>()!) != VisibilityStatus.Invisible);

    /// <summary>Whether a place is in the fire now or will be in a moment.</summary>
    private static bool Burns(Vector3 place)
    {
        var zone = GameCore.Instance!.RedZoneHolder;
        // With a safe radius of 50, places more than 47 from the centre burn. Once the radius is
        // below 3, the limit is negative and even the centre burns.
        return Vector3.Distance(place, zone.GetSafePosition()) > zone.GetSafeRadius() - SafeBorder;
    }

    private Vector3? FindThing(GameInventoryController inventory, bool onlyMedKits = false)
    {
        // The positions are nullable so that MinBy returns null when nothing is left; for a plain
        // Vector3 it would throw on an empty sequence.
        return Runtime.Current.Scenes.FindAll<DroppableController>()
            .Where(IsWanted)
            .Select(static thing => (Vector3?)thing.Transform.Position)
            .Where(place => Vector3.Distance(place!.Value, Place) < (_manner == Manner.Curious ? Sight : WayToThings) && !Burns(place.Value))
            .MinBy(place => Vector3.Distance(place!.Value, Place));

        // A med-kit is wanted only while the first slot for them is empty, and even by peaceful
        // players. Other things need a free slot of their category, and things without a profile
        // are ignored.
        bool IsWanted(DroppableController thing) => thing.SkillProfile is { } skill && (skill.Category == SkillCategory.MedKit
            ? !inventory.HasSkillInSlot(InventorySlotType.FirstMedKit)
            : !IsPeaceful && !onlyMedKits && skill.Category != SkillCategory.Consumable && inventory.HasFreeSlotOfCategory(skill.Category));
    }
}
