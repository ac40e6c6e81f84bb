using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Sends a bot to knocked-down members of its team. Standing beside them is enough to revive them.</summary>
[Reusable]
public sealed partial class BotRescue(PlayerBotController bot)
{
    /// <summary>Distance to report while no member needs help.</summary>
    private const float NoOneDistance = 100;

    /// <summary>Distance to the member that is close enough to revive them, in world units.</summary>
    private const float ReviveDistance = 0.6f;

    private const float NearDistance = 3;

    /// <summary>Distance to a member within which even a badly hurt bot goes close to the fire, in world units.</summary>
    private const float ShortWay = 6;

    private const float FarthestJudgedDistance = 20;
    private const int TicksOfFear = 2 * GameConstants.TicksPerSecond;

    private readonly Collider[] _opponents = new Collider[50];
    private bool _hasJustLooked;
    private SceneObject? _lastHelped;
    private int _afraidUntil;

    /// <summary>The team member whom the bot is going to revive.</summary>
    public SceneObject? HelpingTeamMember { get; private set; }

    public float DistanceToDownedTeammate { get; private set; } = NoOneDistance;

    public void Forget() => (HelpingTeamMember, DistanceToDownedTeammate) = (null, NoOneDistance);

    /// <summary>Moves towards a knocked-down member. Returns false if there is none to help.</summary>
    public bool GoSaveTeamPlayer()
    {
        _hasJustLooked = !_hasJustLooked;
        if (_hasJustLooked)
            _lastHelped = HelpingTeamMember = FindDownedMember();

        if (!HelpingTeamMember.Exists())
        {
            Forget();
            return false;
        }

        var place = HelpingTeamMember.Transform.Position;
        bot.Path.SetTarget(FindPlaceBeside(place));
        DistanceToDownedTeammate = DistanceTo(place);
        if (DistanceToDownedTeammate <= NearDistance || bot.Path.HasPath)
            return true;

        // No path leads there, so the bot does something else instead of waiting for one.
        _afraidUntil = GameCore.Tick + TicksOfFear;
        Forget();
        return false;
    }

    /// <summary>Finds a walkable place beside the member, who may lie against an obstacle.</summary>
    private Vector3 FindPlaceBeside(Vector3 place)
    {
        var beside = place + (bot.Transform.Position - place).ToDirection() * ReviveDistance;
        return PhysicsHelper.IsPointInNavMesh(beside) ? beside : PhysicsHelper.GetLanding(place);
    }

    private float DistanceTo(Vector3 place) => Vector3.Distance(bot.Transform.Position, place);

    private SceneObject? FindDownedMember()
    {
        var team = GameCore.TeamManager!.GetTeamObjects(bot.Player.NetId, strongOnly: false);
        foreach (var member in team)
        {
            if (member.Exists() && member != bot.SceneObject && member.GetComponent<HealthController>() is { IsOnGround: true }
                && IsFreeOfFire(member) && !IsHelpedBySomebodyNearer(member, team) && !IsTooDangerous(member.Transform.Position, team))
                return member;
        }

        return null;
    }

    /// <summary>
    /// True if the fire allows the rescue. A healthy bot goes right up to the zone's edge, and stays with a
    /// member whom the fire reaches meanwhile. A badly hurt one only does so for a member who lies close by.
    /// </summary>
    private bool IsFreeOfFire(SceneObject member)
    {
        var place = member.Transform.Position;
        var isHealthy = bot.Health.CurrentHealthPercent > bot.BotProfile.FleeHealthThreshold;
        return bot.IsOnSafeArea(place)
            || (BotSafety.IsBiomeSafe(place) && (BotSafety.IsInsideZone(place)
                ? isHealthy || DistanceTo(place) <= ShortWay
                : isHealthy && member == _lastHelped && DistanceTo(place) <= NearDistance));
    }

    private bool IsHelpedBySomebodyNearer(SceneObject member, List<SceneObject> team)
    {
        var place = member.Transform.Position;
        foreach (var other in team)
        {
            if (other.Exists() && other != bot.SceneObject && other.GetComponent<PlayerBotController>() is { } helper
                && helper.HelpingTeamMember == member && Vector3.Distance(other.Transform.Position, place) < DistanceTo(place))
                return true;
        }

        return false;
    }

    /// <summary>True if there are more strong opponents nearby than team members who can fight them.</summary>
    private bool IsTooDangerous(Vector3 place, List<SceneObject> team)
    {
        var distance = DistanceTo(place);
        if (distance <= NearDistance)
            return false;

        if (distance >= FarthestJudgedDistance || GameCore.Tick < _afraidUntil)
            return GameCore.Tick < _afraidUntil;

        var strong = -CountDefenders(place, team);
        foreach (var opponent in _opponents.AsSpan(0, bot.Sight.FindOpponents(place, bot.BotProfile.HelpTeamCheckPlayerRange, _opponents)))
            strong += bot.CanIWinThisBattle(opponent.SceneObject) ? 0 : 1;

        if (strong <= 0)
            return false;

        // Without this pause, the bot would turn back as soon as it no longer sees the opponents.
        _afraidUntil = GameCore.Tick + TicksOfFear;
        return true;
    }

    private int CountDefenders(Vector3 place, List<SceneObject> team)
    {
        var count = 0;
        foreach (var other in team)
        {
            if (other.Exists() && other != bot.SceneObject && Vector3.Distance(other.Transform.Position, place) < FarthestJudgedDistance
                && other.GetComponent<HealthController>() is { } health && !health.IsDead())
                count++;
        }

        return count;
    }
}
