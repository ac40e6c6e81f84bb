using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Sends a bot to members of its team who lie on the ground. Helping them up is a matter of standing there.</summary>
[Reusable]
public sealed partial class BotRescue(PlayerBotController bot)
{
    /// <summary>The distance to nobody.</summary>
    private const float FarAway = 100;

    /// <summary>Near enough to help, without standing on whom he helps.</summary>
    private const float Beside = 0.6f;

    private const float AlmostThere = 3;
    private const float TooFarToJudge = 20;
    private const int TicksOfFear = 2 * GameConstants.TicksPerSecond;

    private readonly Collider[] _opponents = new Collider[50];
    private bool _hasJustLooked;
    private SceneObject? _lastHelped;
    private int _afraidUntil;

    /// <summary>Who is to be helped up.</summary>
    public SceneObject? HelpingTeamMember { get; private set; }

    public float DistanceToDownedTeammate { get; private set; } = FarAway;

    public void Forget() => (HelpingTeamMember, DistanceToDownedTeammate) = (null, FarAway);

    /// <summary>True while the bot is on its way.</summary>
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
        if (DistanceToDownedTeammate <= AlmostThere || bot.Path.HasPath)
            return true;

        // No way leads there: there are better things to do than to stand and wait for one.
        _afraidUntil = GameCore.Tick + TicksOfFear;
        Forget();
        return false;
    }

    /// <summary>Whoever was thrown against a tree has no room on that side.</summary>
    private Vector3 FindPlaceBeside(Vector3 place)
    {
        var beside = place + (bot.Transform.Position - place).ToDirection() * Beside;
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

    /// <summary>Who is well enough goes right up to the edge of the zone, and does not let go of a team mate whom it reaches meanwhile.</summary>
    private bool IsFreeOfFire(SceneObject member)
    {
        var place = member.Transform.Position;
        return bot.IsOnSafeArea(place)
            || (bot.Health.CurrentHealthPercent > bot.BotProfile.FleeHealthThreshold && BotSafety.IsBiomeSafe(place)
                && (BotSafety.IsInsideZone(place) || (member == _lastHelped && DistanceTo(place) <= AlmostThere)));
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

    /// <summary>Compares the strong opponents around with the members of the team who are there to keep them busy.</summary>
    private bool IsTooDangerous(Vector3 place, List<SceneObject> team)
    {
        var distance = DistanceTo(place);
        if (distance <= AlmostThere)
            return false;

        if (distance >= TooFarToJudge || GameCore.Tick < _afraidUntil)
            return GameCore.Tick < _afraidUntil;

        var strong = -CountDefenders(place, team);
        foreach (var opponent in _opponents.AsSpan(0, bot.Sight.FindOpponents(place, bot.BotProfile.HelpTeamCheckPlayerRange, _opponents)))
            strong += bot.CanIWinThisBattle(opponent.SceneObject) ? 0 : 1;

        if (strong <= 0)
            return false;

        // Else it would turn round again as soon as it has lost sight of them.
        _afraidUntil = GameCore.Tick + TicksOfFear;
        return true;
    }

    private int CountDefenders(Vector3 place, List<SceneObject> team)
    {
        var count = 0;
        foreach (var other in team)
        {
            if (other.Exists() && other != bot.SceneObject && Vector3.Distance(other.Transform.Position, place) < TooFarToJudge
                && other.GetComponent<HealthController>() is { } health && !health.IsDead())
                count++;
        }

        return count;
    }
}
