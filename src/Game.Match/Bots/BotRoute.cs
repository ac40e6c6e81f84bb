using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Selects the places to which a bot moves, and moves it there.</summary>
[Reusable]
public sealed partial class BotRoute(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }

    private const float TicksToTurn = 10;
    private const int TicksBetweenPlans = 10;
    private const int TicksBetweenTries = 4;
    private const int TicksWithoutCut = 3 * GameConstants.TicksPerSecond;
    private const int PlacesToCompare = 10;
    private const int StepsToLookAhead = 4;
    private const int LowestWeight = 1;
    private const float ShortestDirection = 0.00001f;
    private const float ShortestPlan = 10;
    private const float LongestPlan = 20;

    /// <summary>Length of a move in a fight, in world units. Standing still is deadly there, and running about wastes shots.</summary>
    private const float ShortestMove = 4;

    private const float StepTowardsGoal = 5;
    private const float ArrivalAtGoal = 5;

    /// <summary>Distance at which the bot has arrived at an item, in world units. It stays as long as it can pick the item up.</summary>
    private const float PickupDistance = 1;

    private const float FleeDistance = 10;
    private const float CloseCombatDistance = 4;

    /// <summary>Distance in world units within which animals overlap too much to tell them apart.</summary>
    private const float PersonalSpace = 1.5f;

    /// <summary>Weight of moving out of another animal, relative to following the path.</summary>
    private const float AvoidanceWeight = 1.5f;

    /// <summary>Length of the sum of both ways below which they cancel each other out. The bot would tremble if it followed the rest.</summary>
    private const float Standoff = 0.35f;

    /// <summary>Ticks for which the bot walks around another animal before it follows its path again. It would tremble if both took turns.</summary>
    private const int TicksAround = 15;

    /// <summary>Distance in world units that a target may move before the bot searches a new path.</summary>
    private const float TargetMoveTolerance = 0.5f;

    /// <summary>How far ahead of a fleeing target the bot aims. Running straight after a target of the same speed would never reach it.</summary>
    private const int MillisecondsAhead = 500;

    private readonly BotPacing _pacing = new(bot);
    private readonly BotDetour _detour = new(bot);
    private readonly Collider[] _opponents = new Collider[50];
    private readonly List<Vector3> _places = new(PlacesToCompare);
    private readonly List<int> _weights = new(PlacesToCompare);
    private Vector3? _mapMovementTarget;
    private Vector3? _refuge;
    private Vector3? _lastTarget;
    private Vector2 _lastWalkDir = new(0, -1);
    private int _turnStartTick;
    private bool _isAtItem;
    private float _side;
    private int _aroundUntil;
    private int _noCutUntil;
    private int _circlesUntil;
    private int _walkingTick = GameCore.GameRandom.Next(TicksBetweenPlans);

    private static RandomSource Random => GameCore.GameRandom;

    private static Vector3 ZoneCenter => Core.RedZoneHolder.GetSafePosition();

    private Vector3 Position => bot.Transform.Position;

    private PathFindingController Path => bot.Path;

    private BotProfileConfig Profile => bot.BotProfile;

    /// <summary>False for some time after no path to the target was found, so that the bot does something else instead of waiting for one.</summary>
    public bool CanCutOff => GameCore.Tick >= _noCutUntil;

    /// <summary>Moves one step along the path. A turn towards a new target takes half a second.</summary>
    public void Walk()
    {
        if (bot.Hiding.IsHidden)
            return;

        if (_detour.Follow() is { } detour)
        {
            Step(detour);
            WatchProgress();
            return;
        }

        _isAtItem = bot.Memory.WantsItem && Path.DistanceToTarget() < (_isAtItem ? BotPacing.PickupRadius : PickupDistance);
        if (_isAtItem)
        {
            _pacing.Step(Path.TargetPosition);
            return;
        }

        var aside = GetWayAside();
        if (!Path.HasPath)
        {
            if (aside.LengthSquared() > ShortestDirection)
            {
                Step(Vector2.Normalize(aside));
                Path.Settle();
            }

            return;
        }

        if (_lastTarget is not { } last || !Path.IsSameTarget(last))
            (_lastTarget, _turnStartTick) = (Path.TargetPosition, GameCore.Tick);

        var direction = Path.GetMoveDirection();
        if (direction == Vector2.Zero)
            return;

        direction = Turn(_lastWalkDir, direction, Math.Clamp((GameCore.Tick - _turnStartTick) / TicksToTurn, 0, 1)) + aside;
        if (direction.Length() < Standoff || (GameCore.Tick < _aroundUntil && aside != Vector2.Zero))
        {
            // Another animal stands in the way. The bot walks around it, or stays if its destination is there and it has no opponent.
            if (Path.DistanceToTarget() < PersonalSpace && !bot.Memory.Target.Exists())
                return;

            var around = new Vector2(-aside.Y, aside.X);
            if (GameCore.Tick >= _aroundUntil)
                (_side, _aroundUntil) = (Vector2.Dot(around, _lastWalkDir) < 0 ? -1 : 1, GameCore.Tick + TicksAround);

            direction = _side * around;
        }

        Step(Vector2.Normalize(direction));
        WatchProgress();
    }

    public void Step(Vector2 direction)
    {
        var move = new MoveGameInput(direction, GameCore.Tick);
        _lastWalkDir = move.MoveDir;
        if (bot.Movement.Exists())
            bot.Movement.Move(move);
    }

    /// <summary>Plans the next part of the way, unless the bot has something better to do.</summary>
    public void Roam()
    {
        if (bot.Memory.WantsItem || _walkingTick <= (Path.HasPath ? TicksBetweenPlans : TicksBetweenTries))
        {
            _walkingTick++;
            return;
        }

        _walkingTick = 0;
        var isInWater = IsWater(Position);
        if (bot.HelpingTeamMember.Exists() || bot.Expedition.IsUnderWay || (isInWater && Path.HasPath && !IsWater(Path.TargetPosition)))
            return;

        // A bot in water needs a wider search to find the shore.
        var (center, radius) = bot.GetRandomClosestPoint();
        if (LeadsInto(center, radius))
            return;

        if ((ChoosePlace(center, isInWater ? MathF.Max(radius, ShortestPlan) : radius) ?? ChoosePlaceNearby()) is { } place)
            Path.SetTarget(place);
    }

    /// <summary>
    /// True if the bot is already on its way to a good place where no other animal stands. Without an opponent near, it would look undecided if it went elsewhere.
    /// </summary>
    private bool LeadsInto(Vector3 center, float radius) =>
        !bot.Special.IsTargetWithin(BotPacing.DangerDistance) && Path.HasPath && bot.IsOnSafeArea(Path.TargetPosition)
        && (bot.Memory.Target.Exists() || Vector3.Distance(center, Path.TargetPosition) <= radius)
        && (Path.DistanceToTarget() > PersonalSpace || GetWayAside() == Vector2.Zero);

    /// <summary>Moves to a place and postpones the next plan.</summary>
    public void GoTo(Vector3 place, float additionalRadius = 0)
    {
        Path.SetTarget(place, additionalRadius);
        _walkingTick = 0;
    }

    /// <summary>Follows the target.</summary>
    public void GoToTarget() => GoTo(bot.Memory.Target!.Transform.Position, TargetMoveTolerance);

    /// <summary>Approaches the target by running to where it will be, and around it once the bot is there.</summary>
    public void CutOff()
    {
        if (GameCore.Tick < _circlesUntil)
            return;

        var target = bot.Memory.Target!;
        if (bot.Special.IsTargetWithin(PersonalSpace) && ChoosePlace(target.Transform.Position, ShortestMove) is { } beside)
        {
            GoTo(beside);
            _circlesUntil = GameCore.Tick + TicksBetweenPlans;
            return;
        }

        var ahead = BotCombat.PastOf(target, -MillisecondsAhead);
        GoTo(PhysicsHelper.IsPointInNavMesh(ahead) ? ahead : target.Transform.Position, TargetMoveTolerance);
        if (!Path.HasPath && Path.DistanceToTarget() > PickupDistance)
            _noCutUntil = GameCore.Tick + TicksWithoutCut;
    }

    /// <summary>
    /// Returns the circle in which the bot searches its next place: towards
    /// its goal or its team, and away from opponents who are too strong.
    /// </summary>
    public (Vector3 Center, float Radius) GetRandomClosestPoint()
    {
        var center = GetPointToMove();
        if (FindTeam(out var team))
            center = Vector3.Lerp(center, team, Profile.FollowTeamFactor);

        return (center, GetReach(center, bot.Memory.Target.Exists() ? ShortestMove : ShortestPlan));
    }

    /// <summary>Returns the radius around a place within which the bot gets closer to it without running past its target.</summary>
    public float GetReach(Vector3 center, float least)
    {
        var radius = MathF.Min(Vector3.Distance(center, Position) + 1, LongestPlan);
        if (bot.Memory.Target is var target && target.Exists())
            radius = MathF.Min(radius, Vector3.Distance(target.Transform.Position, center) + 1);

        return MathF.Max(radius, least);
    }

    /// <summary>Returns a point that balances the influence of opponents, the closing zone and the bot's goal.</summary>
    public Vector3 GetPointToMove()
    {
        if (!WeighOpponents(out var way))
            way = GetMapMovementTarget();

        if (!BotSafety.IsRedZoneExtraSafe(Position))
            way = (way + Profile.RedZonePoints * Direction(ZoneCenter - Position)) / (1 + Profile.RedZoneWeight);

        if (!BotSafety.IsBiomeSafe(Position) && FindRefuge() is { } refuge)
            way += StepTowardsGoal * Direction(refuge - Position);

        return Position + (way.Length() < ShortestPlan ? Direction(way) * ShortestPlan : way);
    }

    /// <summary>Leaves the burning part of the arena, or dangerous ground inside. With both goals at once, the bot would run to and fro.</summary>
    public void GoToSafeArea()
    {
        if (bot.Safety.IsRedZoneSafe(Position))
        {
            if (BotSafety.IsBiomeSafe(Position))
                return;

            // The bot stops shortly before its destination, and would burn there if that was at the edge of the safe ground.
            if (!Path.HasPath)
                ForgetRefuge();

            if (FindRefuge() is { } refuge)
                GoTo(refuge);

            return;
        }

        // Searching a path across the arena takes long, so the present one is kept while it leads inside.
        if (!Path.HasPath || !BotSafety.IsRedZoneExtraSafe(Path.TargetPosition))
            Path.SetTarget(ChoosePlaceInMiddle());

        _walkingTick = 0;
    }

    public void ForgetRefuge() => _refuge = null;

    /// <summary>Runs out of the range of a hazard.</summary>
    public void FleeFrom(Vector3 hazard) =>
        GoTo(PhysicsHelper.GetRandomPointInPlane(Position + Direction(Position - hazard) * FleeDistance, FleeDistance / 2, Random));

    internal static bool IsWater(Vector3 place) => Core.BiomeManager.GetBiome(place).Type.IsWater();

    private static Vector3 Direction(Vector3 way) => way.Length() > ShortestDirection ? Vector3.Normalize(way) : Vector3.Zero;

    private static Vector2 Turn(Vector2 from, Vector2 to, float share)
    {
        var angle = MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to)) * share;
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(from.X * cos - from.Y * sin, from.X * sin + from.Y * cos);
    }

    /// <summary>Returns the direction away from all animals that are too close. Minions, rescuers and hunters may stand anywhere.</summary>
    private Vector2 GetWayAside()
    {
        if (bot.Player.IsChild || bot.HelpingTeamMember.Exists() || bot.IsHunting)
            return Vector2.Zero;

        var players = bot.Referee.PlayersCollection;
        return AvoidanceWeight * (GetWayAside(players.AllInGamePlayers) + GetWayAside(players.GuardsInGame));
    }

    private Vector2 GetWayAside(IReadOnlyList<SceneObject> others)
    {
        var way = Vector2.Zero;
        var own = Position.ToVector2();
        for (var i = 0; i < others.Count; i++)
        {
            var offset = own - others[i].Transform.Position.ToVector2();
            var distance = offset.Length();
            if (distance < PersonalSpace && others[i] != bot.SceneObject && others[i].ActiveSelf)
                way += distance > ShortestDirection ? offset / distance * (1 - distance / PersonalSpace) : GeometryUtils.RandomAngle(360, Vector2.UnitX, Random);
        }

        return way;
    }

    /// <summary>True if the way leads into water during a fight, where the bot could not use its weapons.</summary>
    private bool CrossesWater(Vector3 place)
    {
        if (!bot.Memory.Target.Exists() || IsWater(Position))
            return false;

        for (var step = 1; step <= StepsToLookAhead; step++)
        {
            if (IsWater(Vector3.Lerp(Position, place, step / (float)StepsToLookAhead)))
                return true;
        }

        return false;
    }

    /// <summary>How attractive a place is: bushes hide the bot, water slows it down.</summary>
    private static int WeightOf(BiomeType ground) => ground switch
    {
        BiomeType.Water or BiomeType.HealingPool => 2,
        BiomeType.Lava => LowestWeight,
        _ => ground.IsBush() ? 100 : 10,
    };

    /// <summary>
    /// Selects a place a few steps away, best towards the zone's centre, for bots that cannot go any farther: in the last ring, on a spit of land or a shore.
    /// </summary>
    private Vector3? ChoosePlaceNearby() =>
        ChoosePlace(Position + ShortestMove * Direction(ZoneCenter - Position), ShortestMove) ?? ChoosePlace(Position, ShortestMove)
        ?? (Core.RedZoneHolder.GetSafeRadius() < ShortestPlan ? ChoosePlaceInMiddle() : null);

    /// <summary>Returns a random place in the middle of the zone. The last ring has no place as far from its edge as bots want, and they would stand still in its centre.</summary>
    private static Vector3 ChoosePlaceInMiddle() => PhysicsHelper.GetRandomPointInPlane(ZoneCenter, Core.RedZoneHolder.GetSafeRadius() * 0.5f, Random);

    private Vector3? ChoosePlace(Vector3 center, float radius)
    {
        _places.Clear();
        _weights.Clear();
        for (var i = 0; i < PlacesToCompare; i++)
        {
            var place = PhysicsHelper.GetRandomPointInPlane(center, radius, Random);
            if (!bot.Safety.IsRedZoneSafe(place) || CrossesWater(place))
                continue;

            _places.Add(place);
            _weights.Add(WeightOf(Core.BiomeManager.GetBiome(place).Type));
        }

        // Only the path to the selected place is searched, because that takes long.
        while (_places.Count > 0)
        {
            var chosen = _places.RandomWithWeightIndex(_weights, Random);
            if (_weights[chosen] > LowestWeight ? Path.HasSafePath(_places[chosen]) : Path.CheckHasPath(_places[chosen]))
                return _places[chosen];

            if (_weights[chosen] == LowestWeight)
            {
                _places.RemoveAt(chosen);
                _weights.RemoveAt(chosen);
            }
            else
            {
                _weights[chosen] = LowestWeight;
            }
        }

        return null;
    }

    /// <summary>
    /// Sums up the influence of opponents: weaker ones attract the bot until it
    /// is close enough, stronger ones drive it away. False if there are none.
    /// </summary>
    private bool WeighOpponents(out Vector3 way)
    {
        way = Vector3.Zero;
        var target = bot.Memory.Target;
        if (!target.Exists())
            return false;

        var total = 0f;
        foreach (var collider in _opponents.AsSpan(0, bot.Sight.FindOpponents(Position, bot.GetPlayerViewRadius(), _opponents)))
        {
            var opponent = collider.SceneObject;
            var weight = opponent == target ? 1 : Profile.EnemyNotTargetWeight;
            var offset = opponent.Transform.Position - Position;
            var points = StandsUpTo(opponent) ? MathF.Max(MathF.Round(offset.Length() - CloseCombatDistance), 0)
                : bot.CanIWinThisBattle(opponent) ? MathF.Round(offset.Length() - Profile.DistancePointsThreshold)
                : -Profile.FleePoints;
            way += weight * MathF.Max(MathF.Min(points, Profile.TargetMaxPoints), Profile.TargetMinPoints) * Direction(offset);
            total += weight;
        }

        if (total <= 0)
            return false;

        way /= total;
        return true;
    }

    /// <summary>True if the bot does not flee from this opponent: a player who attacks it, or anyone once only a few players are left.</summary>
    private bool StandsUpTo(SceneObject opponent) => bot.Sight.IsAttackedBy(opponent) || bot.Combat.IsAmongLast;

    /// <summary>Returns a step towards the bot's destination on the map, at a random angle. All members of a team share the destination.</summary>
    private Vector3 GetMapMovementTarget()
    {
        if (_mapMovementTarget is not { } goal
            || Vector3.DistanceSquared(goal, Position) < ArrivalAtGoal * ArrivalAtGoal || !BotSafety.IsRedZoneExtraSafe(goal) || !BotSafety.IsBiomeSafe(goal))
        {
            _mapMovementTarget = goal = bot.Safety.GetPossibleSafeTarget();
            var team = GameCore.TeamManager!.GetTeamObjects(bot.Player.NetId, strongOnly: false);
            foreach (var member in team)
            {
                if (member.Exists() && member.GetComponent<PlayerBotController>() is { } mate)
                    mate.Route._mapMovementTarget = goal;
            }
        }

        var angle = Random.Range(-Profile.TargetLocationAngle, Profile.TargetLocationAngle);
        return Vector3.Transform(Direction(goal - Position) * StepTowardsGoal, Rotation.Yaw(angle));
    }

    /// <summary>Returns the centre of the other team members, unless one of them is already near the bot.</summary>
    private bool FindTeam(out Vector3 center)
    {
        center = Vector3.Zero;
        var team = GameCore.TeamManager!.GetTeamObjects(bot.Player.NetId, strongOnly: true);
        var count = 0;
        foreach (var member in team)
        {
            if (!member.Exists() || member == bot.SceneObject || member.GetComponent<Health.HealthController>() is not { } health || health.IsReallyDead())
                continue;

            if (Vector3.DistanceSquared(member.Transform.Position, Position) < Profile.AllowedTeamRadius * Profile.AllowedTeamRadius)
                return false;

            center += member.Transform.Position;
            count++;
        }

        center /= Math.Max(count, 1);
        return count > 0;
    }

    /// <summary>Returns the nearest of some random places on safe ground.</summary>
    private Vector3? FindRefuge()
    {
        if (_refuge != null)
            return _refuge;

        for (var i = 0; i < PlacesToCompare; i++)
        {
            var place = GeometryUtils.RandomPointInCircle(Position.ToVector2(), FleeDistance, Random).ToVector3();
            if (PhysicsHelper.GetRandomPointInNavMesh(place, out var found, FleeDistance) && BotSafety.IsBiomeSafe(found)
                && (_refuge is not { } best || Vector3.DistanceSquared(found, Position) < Vector3.DistanceSquared(best, Position)))
                _refuge = found;
        }

        return _refuge;
    }

    /// <summary>Notices when the bot is stuck, and lets it step aside and try another way.</summary>
    private void WatchProgress()
    {
        if (!_detour.Begin(_lastWalkDir))
            return;

        bot.Memory.DesiredWeapon = bot.Memory.DesiredPotion = bot.Memory.DesiredConsumable = null;
        GoTo(PhysicsHelper.GetRandomPointInPlane(Position, FleeDistance, Random));
    }
}
